#pragma once

#include "shell/popups/PopupAnimation.h"

/// A message of the first lessons. However it is closed, the player goes on.
class TutorialPopup : public PopupAnimation {
public:
    TutorialPopup();

    /// What it says, as terms.
    void setText(const std::string& message, const std::string& button, const std::string& heading);

    /// Something was achieved; otherwise something is to be learnt.
    Prop<bool> isReward{*this, "isReward", true};
    Text heading{*this, "heading", "Congratulations"}, message{*this, "message"};
    /// What going on costs; mostly hidden.
    Text fee{*this, "fee"};
    /// The text of the button.
    Text continuBtn{*this, "continuBtn", "Continue"};
    Button ContinueBtn{*this, "ContinueBtn"};
};
