#pragma once

#include "backend/profile/Balance.h"
#include "rewards/piggy/PiggyBanks.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

/// Popup with the player's money box, which is full of coins. The player can buy these coins, which breaks
/// the box and closes the popup.
class PiggyBankPopUp : public PopupAnimation {
public:
    PiggyBankPopUp();

    Text title{*this, "title", "money_box"};
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    /// Number of the money box, 1 or 2.
    Prop<int> number{*this, "number", 1};
    /// How full the money box is, from 0 to 1.
    Prop<double> filled{*this, "filled", 0};
    /// Coins in the money box, and coins that it can hold.
    Text saved{*this, "saved"}, full{*this, "full"};
    /// A comparison with the shop if the money box is the better deal. Otherwise, an explanation of how the
    /// box is filled.
    Text note{*this, "note"};
    Button breakBtn{*this, "breakBtn"};
    Text breakText{*this, "breakText"};
    Loading loadingIcon{*this, "loadingIcon"};
    Prop<bool> isBroken{*this, "isBroken", false};
    Button closeBtn{*this, "closeBtn"};

private:
    void refresh();
    void OnClickBreakNowButton();
    void StartBreakAnimation();

    PiggyBanks::Box box; ///< the displayed state
};

/// Opens the money box popup over the home screen.
void showPiggyBankPopup();
