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
    /// They are his, and fly to his others, while the popup itself has gone.
    Prop<bool> granted{*this, "granted"};
    /// Those that he has, for screens that don't show them themselves.
    Text gems{*this, "gems"};

private:
    void frame() override;
    bool takesTouches() const override { return !granted && PopupAnimation::takesTouches(); }
    void Click_OnClaim();
    void take();

    /// What comes in is written when it has arrived.
    bool isFlying = false;
};
