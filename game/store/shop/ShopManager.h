#pragma once

#include "shell/popups/PopupAnimation.h"
#include "store/shop/ShopUI.h"

/// An older screen of the shop, with coins and gems on two tabs.
class ShopManager : public PopupAnimation {
public:
    ShopManager() : ShopManager("ShopManager", {ShopPanel::Coins, ShopPanel::Gems}, "SHOP_MANAGER") {}

    Text title{*this, "title", "Shop"};
    List<ShopUI::Panel> panels{*this, "panels"};
    /// Index of the visible panel.
    Prop<int> selected{*this, "selected"};
    Button CloseBtn{*this, "CloseBtn"};

protected:
    ShopManager(const char* name, std::initializer_list<ShopPanel> kinds, const char* placement);

private:
    void select(int index);
};

/// An older screen of the shop for online matches, which has only gems.
struct MultiplayerShopUI : ShopManager {
    MultiplayerShopUI() : ShopManager("MultiplayerShopUI", {ShopPanel::Gems}, "LIVE_MODE") {}
};
