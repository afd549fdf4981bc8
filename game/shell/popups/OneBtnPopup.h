#pragma once

#include "shell/popups/PopupUi.h"

/// A message with one button, about a match that couldn't start or about the duration of something.
class OneBtnPopup : public PopupUi {
public:
    OneBtnPopup() : PopupUi("OneBtnPopup") {}

    /// Tells the player that no opponent was found.
    void SetMessages(int playerCount, bool teamupMode);
    /// Tells the player that the device is offline.
    void SetMessages2();
    /// Shows a text that contains a number of hours.
    void SetMessages3(const std::string& hrs, const std::string& term);
};
