#pragma once

#include "backend/cloud/Session.h"
#include "shell/waiting/Ask.h"

/// Rewards that the player has earned and the server hasn't paid yet. They are on the disk before it is
/// asked, and it is asked until it answers, also in a later run. It pays each once, by its id.
class RewardClaims : public Object {
public:
    using Take = std::function<void(const Snapshot&)>;

    RewardClaims() { provide(*this); }

    /// `then` hears the server's answer; without one, and in a later run, `onLate` tells of it. `isHeard` is
    /// answered earlier where the server can't be reached.
    void add(const std::string& function, const std::string& arguments, Take then = {},
             Reply<bool> isHeard = {});
    /// Hands in the oldest one, unless one is on its way.
    void claim();
    /// The function, and what it has answered.
    Event<const std::string&, const Snapshot&> onLate;

    /// An id that no claim has had. The server knows the last ones of each player, so that it answers the
    /// same again to who hasn't heard it: no more than a few may wait for their answer at once.
    static std::string newId();

private:
    struct Owed {
        std::string id, function, arguments; ///< the last as JSON text

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"id", &Me::id}, {"f", &Me::function}, {"a", &Me::arguments}};
    };
    /// Who waits for an answer in this run.
    struct Asker {
        Take then;
        Reply<bool> isHeard;
    };

    void started() override { followLine(); }
    void followLine();
    static std::vector<Owed> owed();
    void take(const Owed& one, const std::string& user, const Snapshot& reply);

    std::map<std::string, Asker> askers; ///< by the ids of their claims
    bool isAsking = false;
    Listening line;
};

/// Has a function of the server pay what the player has earned, once, however long the way there is cut.
/// `then` hears the server's answer, whatever scene is there by then. The player is told when it takes longer
/// than his `patience`.
void claimReward(const std::string& function, Json&& arguments, RewardClaims::Take then,
                 Patience patience = {.seconds = 8, .overlay = true});
