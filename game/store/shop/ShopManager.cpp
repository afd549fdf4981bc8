#include "store/shop/ShopManager.h"

ShopManager::ShopManager(const char* name, std::initializer_list<ShopPanel> kinds, const char* place)
    : PopupAnimation(name) {
    for (auto kind : kinds) {
        auto& panel = panels.add(kind);
        panel.tab.onClick = [this, &panel] { select(panels.indexOf(panel)); };
        for (auto& pack : purchases().catalogue(kind)->extra_params.shopDetail) panel.items.add(pack, place);
    }
    CloseBtn.onClick = [this] { ClosePopup(); };
    select(0);
}

void ShopManager::select(int place) {
    selected = place;
    for (auto& panel : panels) panel.items.show(panels.indexOf(panel) == place);
}
