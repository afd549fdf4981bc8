#pragma once

#include "records/HotWheel.h"

/// hotwheel.json: when the hot wheel is open, what a bet costs, and what it pays.
struct HotWheelData {
    HotWheelConfig bets;
    /// The three phases of the hot wheel, in seconds: players can bet, the wheel turns, and the result is
    /// shown.
    int betSeconds = 0, turnSeconds = 0, resultSeconds = 0;
    int hoursVersion = 0; ///< must grow with each change of `hours`, so that clients load them again
    HotWheelHours hours;  ///< opening hours in UTC

    /// Returns the duration of a whole turn of the hot wheel, in milliseconds.
    int64_t turnLength() const {
        return (betSeconds + turnSeconds + HotWheelBid::SecondsToLand + resultSeconds) * int64_t(1000);
    }
    /// Returns the average payout for a colour, as a fraction of the coins bet on it.
    double averagePayout(ColorCodeEnum color) const;

    template <class Me>
    static inline const Field<Me> fields[] = {{"bets", &Me::bets},
                                              {"betSeconds", &Me::betSeconds},
                                              {"turnSeconds", &Me::turnSeconds},
                                              {"resultSeconds", &Me::resultSeconds},
                                              {"hoursVersion", &Me::hoursVersion},
                                              {"hours", &Me::hours}};
};
