#pragma once

#include "shell/popups/PopupAnimation.h"

/// A popup with a message in the first lessons. The lesson continues as soon as the popup is closed, no
/// matter how the player closes it.
class TutorialPopup : public PopupAnimation {
public:
    TutorialPopup();

    /// Sets the texts of the popup. All parameters are text keys.
    void setText(const std::string& message, const std::string& button, const std::string& heading);

    /// True for a message about a success, false for an explanation.
    Prop<bool> isReward{*this, "isReward", true};
    Text heading{*this, "heading", "Congratulations"}, message{*this, "message"};
    /// Entry fee of the online match that follows. Hidden if none follows.
    Text fee{*this, "fee"};
    Text continuBtn{*this, "continuBtn", "Continue"};
    Button ContinueBtn{*this, "ContinueBtn"};
};
