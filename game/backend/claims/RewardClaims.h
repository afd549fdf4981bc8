#pragma once

#include "backend/cloud/Session.h"
#include "shared/services/Claims.h"
#include "shell/waiting/Ask.h"

/// `RewardClaims` stores everything that the server still has to pay or to charge. Each claim is on disk
/// before it is sent. The game sends it until the server answers, even after a restart. The server processes
/// each claim only once, because it has an id.
class RewardClaims : public Object, public Claims {
public:
    using Callback = std::function<void(const Snapshot&)>;

    RewardClaims() { provide(*this), provide<Claims>(*this); }

    /// Stores a claim and sends it. `onReply` gets the server's answer, however late it arrives. If the app
    /// has restarted meanwhile, `onLateReply` is raised instead.
    ///
    /// `onAnswered` gets true when the answer arrives, or false if the server can't be reached. If `isReward`
    /// is true, a message tells the player when a late reward arrives.
    void add(const std::string& function, Json&& arguments, Callback onReply = {},
             Reply<bool> onAnswered = {}, bool isReward = false);
    /// Sends the oldest claim, unless one is already being sent.
    void sendNext();
    /// Raised when an answer arrives and no callback waits for it, for example after a restart. Passes the
    /// name of the function and its answer.
    Event<const std::string&, const Snapshot&> onLateReply;
    /// Raised when the game must request the state of the daily rewards again. For example, a reward was
    /// earned before midnight and paid after it.
    Event<> onDailyRewardsOutdated;

    void claim(const std::string& function, Json&& arguments,
               std::function<void(const Json&)> onReply) override;
    std::vector<Json> unanswered(std::string_view function) const override;
    int count(std::string_view function) const;

private:
    struct PendingClaim {
        std::string id, function, arguments; ///< `arguments` is JSON text
        bool isReward = false;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"id", &Me::id}, {"f", &Me::function}, {"a", &Me::arguments}, {"r", &Me::isReward}};
    };
    /// A caller that waits for the answer to a claim. Callers aren't stored, so they are lost when the app
    /// ends.
    struct Caller {
        Callback onReply;
        Reply<bool> onAnswered;
    };

    void started() override { sendWhenConnected(); }
    void sendWhenConnected();
    static std::vector<PendingClaim> storedClaims();
    static void store(const std::vector<PendingClaim>& claims);
    static void importOldClaims();
    void handleReply(const PendingClaim& sentClaim, const std::string& userId, const Snapshot& reply);
    void handleReward(const PendingClaim& sentClaim, const Snapshot& reply, bool isAwaited);

    std::map<std::string, Caller> callers; ///< by the ids of their claims
    bool isSending = false;
    Subscription connectionListener;
};

/// Asks the server to pay a reward that the player has earned. The reward is paid exactly once, even if the
/// connection is lost. `onReply` gets the server's answer.
///
/// If the answer takes longer than `options` allow, a message tells the player that the reward will follow.
/// `onDelayed` is called at the same time, so that a waiting screen can continue.
void claimReward(const std::string& function, Json&& arguments, RewardClaims::Callback onReply,
                 WaitOptions options = {.seconds = 8, .overlay = true}, std::function<void()> onDelayed = {});
