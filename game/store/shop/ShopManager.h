#pragma once

#include "shell/popups/PopupAnimation.h"
#include "store/shop/ShopUI.h"

/// The shop's older sister: coins and gems on two tabs.
class ShopManager : public PopupAnimation {
public:
    ShopManager();

    Text title{*this, "title", "Shop"};
    /// Coins, and then gems.
    List<ShopUI::Panel> panels{*this, "panels"};
    /// The place of the one that is shown.
    Prop<int> selected{*this, "selected"};
    Button CloseBtn{*this, "CloseBtn"};

private:
    void select(int place);
};
