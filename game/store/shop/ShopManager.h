#pragma once

#include "shell/popups/PopupAnimation.h"
#include "store/shop/ShopUI.h"

/// The shop's older sister: coins and gems on two tabs.
class ShopManager : public PopupAnimation {
public:
    ShopManager() : ShopManager("ShopManager", {ShopPanel::Coins, ShopPanel::Gems}, "SHOP_MANAGER") {}

    Text title{*this, "title", "Shop"};
    List<ShopUI::Panel> panels{*this, "panels"};
    /// The place of the one that is shown.
    Prop<int> selected{*this, "selected"};
    Button CloseBtn{*this, "CloseBtn"};

protected:
    ShopManager(const char* name, std::initializer_list<ShopPanel> kinds, const char* place);

private:
    void select(int place);
};

/// The same with gems alone, as online matches had it.
struct MultiplayerShopUI : ShopManager {
    MultiplayerShopUI() : ShopManager("MultiplayerShopUI", {ShopPanel::Gems}, "LIVE_MODE") {}
};
