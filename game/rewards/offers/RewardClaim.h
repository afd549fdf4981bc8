#pragma once

#include "backend/cloud/Session.h"

class Loading;
struct RewardedVideo;

/// Rewards that the player has earned and the server hasn't paid yet. They are on the disk before it is
/// asked, and it is asked until it answers, also in a later run. It pays each once, by its id.
class RewardClaims : public Object {
public:
    struct Owed {
        std::string id, function, arguments; ///< the last as JSON text

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"id", &Me::id}, {"f", &Me::function}, {"a", &Me::arguments}};
        bool operator==(const Owed&) const = default;
    };

    RewardClaims() { provide(*this); }

    void add(Owed owed, std::function<void(const Snapshot&)> then);
    /// One of an earlier run has its answer: the function, and what that says.
    Event<const std::string&, const Snapshot&> onLate;

private:
    friend class RewardClaim;
    void started() override;
    void resume();
    void settle(const std::string& id);

    std::vector<std::string> underWay; ///< ids
    Listening line;
};

/// For a button: shows a video, with `spinner` while it is looked for. `earned` runs once it has been seen to
/// its end, whatever scene is there by then.
void watchForReward(const RewardedVideo& video, Loading& spinner, std::function<void()> earned);

/// Has a function of the server pay what the player has earned, once, however long the way there is cut.
/// `then` hears the server's answer, whatever scene is there by then. The player waits for it a while, and is
/// told when it takes longer.
void claimReward(const std::string& function, Json&& arguments, std::function<void(const Snapshot&)> then);
