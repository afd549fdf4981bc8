#pragma once

#include "shell/popups/PopupAnimation.h"

/// Greets a player who has signed in with a social account, and gives them gems for it, once.
class WelcomePopup : public PopupAnimation {
public:
    WelcomePopup();

    Text text{*this, "text"}, message{*this, "message", "Welcome_gift"};
    Text ClaimText{*this, "ClaimText"};
    Button ClaimBtn{*this, "ClaimBtn"}, closeBtn{*this, "closeBtn"};
    /// True if the player can claim gems.
    Prop<bool> hasGift{*this, "hasGift", true};
    /// True once the player has received the gems. The popup disappears, and the gems fly to the player's
    /// total.
    Prop<bool> granted{*this, "granted"};
    /// The player's total of gems. The popup shows it only if the screen below doesn't.
    Text gems{*this, "gems"};

private:
    void frame() override;
    bool takesTouches() const override { return !granted && PopupAnimation::takesTouches(); }
    void Click_OnClaim();
    void showGranted();

    /// True while the new gems fly to the total. The total changes when they arrive.
    bool isFlying = false;
};
