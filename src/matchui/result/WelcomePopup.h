#pragma once

#include "shell/popups/PopupAnimation.h"

/// Greets a player who has signed in with a social account and hands out the gems for it, once.
class WelcomePopup : public PopupAnimation {
public:
    WelcomePopup();

    Text text{*this, "text"}, message{*this, "message", "Welcome_gift"};
    Text ClaimText{*this, "ClaimText"};
    Button ClaimBtn{*this, "ClaimBtn"}, closeBtn{*this, "closeBtn"};
    /// There are gems to claim.
    Prop<bool> hasGift{*this, "hasGift", true};

private:
    void Click_OnClaim();
};
