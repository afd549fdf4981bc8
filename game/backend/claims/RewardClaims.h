#pragma once

#include "backend/cloud/Session.h"
#include "shared/services/Claims.h"
#include "shell/waiting/Ask.h"

/// The one book of what the server has yet to pay or to charge. A claim is on the disk before the server is
/// asked, and it is asked until it answers, also in a later run. It does each once, by its id.
class RewardClaims : public Object, public Claims {
public:
    using Take = std::function<void(const Snapshot&)>;

    RewardClaims() { provide(*this), provide<Claims>(*this); }

    /// `then` hears the server's answer; without one, and in a later run, `onUnheard` tells of it. `isHeard`
    /// is answered earlier where the server can't be reached. Of a reward that nobody waits for any more the
    /// player is told when it has come.
    void add(const std::string& function, Json&& arguments, Take then = {}, Reply<bool> isHeard = {},
             bool isReward = false);
    /// Hands in the oldest one, unless one is on its way.
    void handIn();
    /// Nobody waits for that answer any more: the function, and what it has said.
    Event<const std::string&, const Snapshot&> onUnheard;
    /// How the day stands has to be asked for anew: a reward has come late, or may count for another day.
    Event<> onDayInDoubt;

    void claim(const std::string& function, Json&& arguments, std::function<void(const Json&)> then) override;
    std::vector<Json> owed(std::string_view function) const override;
    int count(std::string_view function) const;

private:
    struct Owed {
        std::string id, function, arguments; ///< the last as JSON text
        bool isReward = false;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"id", &Me::id}, {"f", &Me::function}, {"a", &Me::arguments}, {"r", &Me::isReward}};
    };
    /// Who waits for an answer in this run.
    struct Asker {
        Take then;
        Reply<bool> isHeard;
    };

    void started() override { followLine(); }
    void followLine();
    static std::vector<Owed> all();
    static void keep(const std::vector<Owed>& all);
    static void takeOver();
    void take(const Owed& one, const std::string& user, const Snapshot& reply);

    std::map<std::string, Asker> askers; ///< by the ids of their claims
    bool isAsking = false;
    Listening line;
};

/// Has a function of the server pay what the player has earned, once, however long the way there is cut.
/// `then` hears the server's answer, whatever scene is there by then. Where it takes longer than his
/// `patience`, the player is told that it follows, and told again when it has come; `follows` frees the
/// screen that waits.
void claimReward(const std::string& function, Json&& arguments, RewardClaims::Take then,
                 Patience patience = {.seconds = 8, .overlay = true}, std::function<void()> follows = {});
