#pragma once

#include "shared/time/Countdown.h"
#include "shell/popups/PopupUi.h"

#include <optional>

/// Something that is open at some hours of each day, as it stands now by the server's clock.
///
/// Nothing is kept from one look to the next, so that a pause or a slot that has passed leaves nothing wrong.
struct OpeningHours {
    bool isOpen = false;
    /// Until it closes, or else until it opens: "01:29:59".
    std::string left;

    /// The lists hold times of day, as `DaySlot` reads them. Nothing where they are none.
    static std::optional<OpeningHours> now(const std::string& starts, const std::string& ends);
    /// The hours of a day, in the player's time zone.
    static PopupUi::Schedule schedule(const std::string& starts, const std::string& ends);
};
