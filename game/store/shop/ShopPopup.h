#pragma once

#include "backend/profile/ProfileBar.h"
#include "shell/popups/PopupAnimation.h"
#include "store/shop/ShopUI.h"

/// The shop as a popup, so that the player doesn't have to leave the current screen.
class ShopPopup : public PopupAnimation {
public:
    explicit ShopPopup(ShopPanel firstPanel);

    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Balance gems{*this, "gems", ShopRedirection::Currency::Gems};
    ShopUI shopui{*this, "SHOP_POPUP"};
    Button closeBtn{*this, "closeBtn"};
};

/// Makes the buttons for coins and gems in `bar` open the shop over the current scene.
void connectShopButtons(ProfileBar& bar);
/// Opens the shop over the current scene, starting with the panel `firstPanel`.
void openShop(ShopPanel firstPanel);
