#pragma once

#include "backend/profile/Balance.h"
#include "rewards/piggy/PiggyBanks.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

/// Shows how full the money box is, and breaks it when the player buys that: its coins fly to his own, and it
/// leaves.
class PiggyBankPopUp : public PopupAnimation {
public:
    PiggyBankPopUp();

    Text title{*this, "title", "money_box"};
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    /// Which of the two it is; how full, 0 to 1; and what is in it.
    Prop<int> number{*this, "number", 1};
    Prop<double> filled{*this, "filled", 0};
    Text saved{*this, "saved"}, full{*this, "full"};
    /// What the shop gives for the same money, where that is less; or how the box fills.
    Text note{*this, "note"};
    Button breakBtn{*this, "breakBtn"};
    Text breakText{*this, "breakText"};
    Loading loadingIcon{*this, "loadingIcon"};
    Prop<bool> isBroken{*this, "isBroken", false};
    Button closeBtn{*this, "closeBtn"};

private:
    void show();
    void OnClickBreakNowButton();
    void StartBreakAnimation();

    PiggyBanks::Box box; ///< as it is shown
};

/// Opens it over the home screen.
void showPiggyBankPopup();
