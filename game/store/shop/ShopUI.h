#pragma once

#include "backend/profile/Balance.h"
#include "store/page/AssetCard.h"
#include "store/shop/ShopItem.h"

/// The shop: a list of panels, one for each kind of goods, and a tab for each panel.
class ShopUI : public Group {
public:
    ShopUI(Node& parent, const char* placement);

    struct Panel : Row {
        explicit Panel(ShopPanel kind);

        const ShopPanel kind;
        Text title{*this, "title"};
        Button tab{*this, "tab"};
        /// Explains what the panel's goods do, if that isn't obvious.
        Text note{*this, "note"};
        /// Picture for the panel's tab, a file in `assets/art`.
        Prop<std::string> icon{*this, "icon"};
        List<ShopItem> items{*this, "items"};
        /// Cards for items, which look as they do in the item store.
        List<AssetCard> cards{*this, "cards"};
    };
    List<Panel> allContentPanels{*this, "allContentPanels"};
    /// Shown while the app store can't be reached, because then no price is known.
    Text closed{*this, "closed", "Shop_is_closed"};

    /// Scrolls to the panel that `Prefs::ShopType` names. Does nothing if the shop doesn't have this panel.
    void GoToShoptype();
    /// QML scrolls to the panel with the index `goal` whenever `calls` increases.
    Prop<int> goal{*this, "goal"}, calls{*this, "calls"};

private:
    void frame() override { createNextPicture(); }
    void createNextPicture();
    void refresh();
    /// Returns null if the shop doesn't have this panel.
    Panel* find(ShopPanel kind) const;
    void fill(Panel& panel);
    void fillWithAssets(Panel& panel);
    void scrollTo(const Panel& panel);

    const char* const placement;
};
