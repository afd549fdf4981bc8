#pragma once

#include "records/HotWheel.h"

/// hotwheel.json: when the hot wheel turns, and what it takes and pays.
struct HotWheelData {
    HotWheelConfig bets;
    /// Of a lobby: while bets are taken, while the wheel turns before it lands, and until the next one.
    int betSeconds = 0, turnSeconds = 0, resultSeconds = 0;
    int hoursVersion = 0; ///< higher with each change of the hours, so that games ask for them
    HotWheelHours hours;  ///< by UTC

    /// Of a lobby, in milliseconds.
    int64_t length() const {
        return (betSeconds + turnSeconds + HotWheelBid::SecondsToLand + resultSeconds) * int64_t(1000);
    }
    /// How much of what is bet on a colour comes back, on average.
    double returned(ColorCodeEnum color) const;

    template <class Me>
    static inline const Field<Me> fields[] = {{"bets", &Me::bets},
                                              {"betSeconds", &Me::betSeconds},
                                              {"turnSeconds", &Me::turnSeconds},
                                              {"resultSeconds", &Me::resultSeconds},
                                              {"hoursVersion", &Me::hoursVersion},
                                              {"hours", &Me::hours}};
};
