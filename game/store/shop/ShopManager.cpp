/*
 * Builds one panel of packs for each requested kind and shows the items of one panel at a time.
 * Each tab selects its own panel, and the constructor ends by selecting the first.
 */
#include "store/shop/ShopManager.h"

ShopManager::ShopManager(const char* name, std::initializer_list<ShopPanel> kinds, const char* placement)
    : PopupAnimation(name) {
    for (auto kind : kinds) {
        auto& panel = panels.add(kind);
        panel.tab.onClick = [this, &panel] { select(panels.indexOf(panel)); };
        for (auto& pack : purchases().catalogue(kind)->extra_params.shopDetail)
            panel.items.add(pack, placement);
    }
    CloseBtn.onClick = [this] { ClosePopup(); };
    select(0);
}

void ShopManager::select(int index) {
    selected = index;
    for (auto& panel : panels) panel.items.show(panels.indexOf(panel) == index);
}
