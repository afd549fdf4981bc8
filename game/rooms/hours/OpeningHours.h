#pragma once

#include "shared/time/Countdown.h"
#include "shell/popups/PopupUi.h"

#include <optional>

/// Tells whether something is open now that opens only at some hours of each day, by the server's clock.
///
/// Each call of `now` computes the state again, and nothing is stored. So the state is also correct after a
/// pause, or when a time slot has ended.
struct OpeningHours {
    bool isOpen = false;
    /// Remaining time until the next closing, or while closed, until the next opening. For example
    /// "01:29:59".
    std::string left;

    /// Returns the current state. The lists contain times of day in the format of `DaySlot`. Empty if the
    /// lists are invalid.
    static std::optional<OpeningHours> now(const std::string& starts, const std::string& ends);
    /// Returns the opening hours of a day in the player's time zone.
    static PopupUi::Schedule schedule(const std::string& starts, const std::string& ends);
};
