#pragma once

#include "shared/time/Countdown.h"
#include "shell/popups/PopupUi.h"

#include <optional>

/// Whether the gold room or an online variant is open now, by the server's clock. Both open only at some
/// hours of the day.
struct OpeningHours {
    bool isOpen = false;
    /// Time until the closing if `isOpen` is true, otherwise until the next opening. For example "01:29:59".
    std::string timeLeft;

    /// Returns the current state. `startTimes` and `endTimes` are lists of times of day in the format of
    /// `DaySlot`. Empty if the lists are invalid.
    static std::optional<OpeningHours> current(const std::string& startTimes, const std::string& endTimes);
    /// Returns the opening hours of a day in the player's time zone.
    static PopupUi::Schedule schedule(const std::string& startTimes, const std::string& endTimes);
};
