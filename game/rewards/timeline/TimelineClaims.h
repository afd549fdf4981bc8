#pragma once

#include "backend/cloud/Session.h"
#include "backend/hub/RewardCalls.h"
#include "platform/Record.h"
#include "shared/time/Countdown.h"

/// A step of the timeline is the player's from the moment its video has ended. It is kept on the device until
/// the server has credited it, and handed in again on each way back to the server.
class TimelineClaims : public Object {
public:
    TimelineClaims() { provide(*this); }

    /// A video has been watched for the next step.
    void earn();
    /// Hands in what is owed, unless that is on its way.
    void claim();
    /// One was watched, and isn't credited yet.
    bool isOwed() const { return owed().has_value(); }
    bool isBusy() const { return busy; }

    /// The place of the step that has been credited, from 0.
    Event<int> onCredited;
    /// The server couldn't be reached.
    Event<> onDelayed;

private:
    struct Owed {
        std::string day; ///< the server's
        int count = 0;   ///< steps that were taken before it
        bool wasSent = false;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"day", &Me::day}, {"count", &Me::count}, {"wasSent", &Me::wasSent}};
    };

    void started() override;
    void frame() override;
    static std::optional<Owed> owed();
    void take(const Owed& step, Claim answer);

    bool busy = false;
    SecondHand secondHand;
    Listening line;
};

/// That of the running game.
inline TimelineClaims& timelineClaims() { return *find<TimelineClaims>(); }
