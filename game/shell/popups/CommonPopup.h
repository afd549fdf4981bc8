#pragma once

#include "shell/popups/PopupUi.h"

/// A question that comes from outside while the player does something else: a friend's challenge.
class CommonPopup : public PopupUi {
public:
    CommonPopup() : PopupUi("CommonPopup") {}

    /// A friend wants to play for so many coins.
    void setText(const std::string& name, int64_t coins);
};
