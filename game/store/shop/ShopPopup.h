#pragma once

#include "backend/profile/ProfileBar.h"
#include "shell/popups/PopupAnimation.h"
#include "store/shop/ShopUI.h"

/// The shop over another screen. What is bought there counts in that one at once.
class ShopPopup : public PopupAnimation {
public:
    explicit ShopPopup(ShopPanel first);

    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Balance gems{*this, "gems", ShopRedirection::Currency::Gems};
    ShopUI shopui{*this, "SHOP_POPUP"};
    Button closeBtn{*this, "closeBtn"};
};

/// From now on the bar's counters open the shop over its screen.
void leadToShop(ProfileBar& bar);
/// Opens it over the scene.
void openShop(ShopPanel first);
