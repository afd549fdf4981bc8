#pragma once

#include "shell/popups/PopupUi.h"

/// A popup that tells the player about a friend's challenge, while the player is doing something else.
class CommonPopup : public PopupUi {
public:
    CommonPopup() : PopupUi("CommonPopup") {}

    /// Sets the text of the challenge: the friend's name and the bet.
    void setText(const std::string& name, int64_t coins);
};
