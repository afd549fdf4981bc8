#pragma once

#include "shell/popups/PopupUi.h"

/// A message with one button, for example that no opponent was found.
class OneBtnPopup : public PopupUi {
public:
    OneBtnPopup() : PopupUi("OneBtnPopup") {}

    /// Tells the player that no opponent was found. The text depends on the number of players and on the
    /// team-up mode.
    void SetMessages(int playerCount, bool teamupMode);
    /// Tells the player that the device is offline.
    void SetMessages2();
    /// Shows the translated text `term`, which contains the number of hours `hrs`.
    void SetMessages3(const std::string& hrs, const std::string& term);
};
