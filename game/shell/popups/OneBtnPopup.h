#pragma once

#include "shell/popups/PopupUi.h"

/// Why no match came about, or how long something takes, with one button.
class OneBtnPopup : public PopupUi {
public:
    OneBtnPopup() : PopupUi("OneBtnPopup") {}

    /// Nobody was found to play with.
    void SetMessages(int playerCount, bool teamupMode);
    /// There is no connection.
    void SetMessages2();
    /// A term about so many hours.
    void SetMessages3(const std::string& hrs, const std::string& term);
};
