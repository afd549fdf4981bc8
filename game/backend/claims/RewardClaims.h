#pragma once

#include "backend/cloud/Session.h"
#include "shared/services/Claims.h"
#include "shell/waiting/Ask.h"

/// `RewardClaims` stores everything that the server still has to pay or to charge. Each claim is on disk
/// before it is sent. The game sends it until the server answers, even after a restart. The server processes
/// each claim only once, because it has an id.
class RewardClaims : public Object, public Claims {
public:
    using Take = std::function<void(const Snapshot&)>;

    RewardClaims() { provide(*this), provide<Claims>(*this); }

    /// Stores a claim and sends it. `then` gets the server's answer, however late it arrives. Without `then`,
    /// or after a restart, `onUnheard` is raised instead.
    ///
    /// `isHeard` gets true with the answer, or false as soon as the server can't be reached. If `isReward` is
    /// true, and the wait for `isHeard` has ended before the answer, the player is notified when the reward
    /// arrives.
    void add(const std::string& function, Json&& arguments, Take then = {}, Reply<bool> isHeard = {},
             bool isReward = false);
    /// Sends the oldest claim, unless one is already being sent.
    void handIn();
    /// Raised when no caller waits for an answer any more, with the name of the function and its answer.
    Event<const std::string&, const Snapshot&> onUnheard;
    /// Raised when the state of the daily rewards must be requested again, because a reward was paid late or
    /// may count for another day.
    Event<> onDayInDoubt;

    void claim(const std::string& function, Json&& arguments, std::function<void(const Json&)> then) override;
    std::vector<Json> owed(std::string_view function) const override;
    int count(std::string_view function) const;

private:
    struct Owed {
        std::string id, function, arguments; ///< `arguments` is JSON text
        bool isReward = false;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"id", &Me::id}, {"f", &Me::function}, {"a", &Me::arguments}, {"r", &Me::isReward}};
    };
    /// A caller that waits for the answer to a claim. Callers aren't stored, so they are lost when the app
    /// ends.
    struct Asker {
        Take then;
        Reply<bool> isHeard;
    };

    void started() override { followConnection(); }
    void followConnection();
    static std::vector<Owed> all();
    static void keep(const std::vector<Owed>& all);
    static void takeOver();
    void take(const Owed& one, const std::string& user, const Snapshot& reply);

    std::map<std::string, Asker> askers; ///< by the ids of their claims
    bool isAsking = false;
    Listening line;
};

/// Asks the server to pay a reward that the player has earned. The reward is paid exactly once, even if the
/// connection is lost. `then` gets the server's answer, whichever scene is open at that time.
///
/// If the server doesn't answer within the time limit of `options`, a message tells the player that the
/// reward will follow. Another message appears when the reward has arrived. `follows` is called with the
/// first message, so that a waiting screen can continue.
void claimReward(const std::string& function, Json&& arguments, RewardClaims::Take then,
                 WaitOptions options = {.seconds = 8, .overlay = true}, std::function<void()> follows = {});
