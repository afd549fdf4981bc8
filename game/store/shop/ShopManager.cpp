#include "store/shop/ShopManager.h"

ShopManager::ShopManager() : PopupAnimation("ShopManager") {
    for (auto kind : {ShopPanel::Coins, ShopPanel::Gems}) {
        auto& panel = panels.add(kind);
        panel.tab.onClick = [this, &panel] { select(panels.indexOf(panel)); };
        for (auto& pack : purchases().catalogue(kind)->extra_params.shopDetail)
            panel.items.add(pack, "SHOP_MANAGER");
    }
    CloseBtn.onClick = [this] { ClosePopup(); };
    select(0);
}

void ShopManager::select(int place) {
    selected = place;
    for (auto& panel : panels) panel.items.show(panels.indexOf(panel) == place);
}
