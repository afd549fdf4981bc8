#pragma once

#include "backend/profile/Balance.h"
#include "store/page/AssetCard.h"
#include "store/shop/ShopItem.h"

/// The shop: a panel for each kind of thing that is sold, one below the other, and a tab for each.
class ShopUI : public Group {
public:
    ShopUI(Node& parent, const char* place);

    struct Panel : Row {
        explicit Panel(ShopPanel kind);

        const ShopPanel kind;
        Text title{*this, "title"};
        Button tab{*this, "tab"};
        /// What the things in it do, where that has to be told.
        Text note{*this, "note"};
        /// A picture of assets/art for its tab.
        Prop<std::string> icon{*this, "icon"};
        List<ShopItem> items{*this, "items"};
        /// Boards, strikers and frames have cards like in their store.
        List<AssetCard> cards{*this, "cards"};
    };
    List<Panel> allContentPanels{*this, "allContentPanels"};
    /// The store can't be reached, so nothing has a price.
    Text closed{*this, "closed", "Shop_is_closed"};

    /// Scrolls to the panel that `Prefs::ShopType` names, if somebody has asked for one since the last time.
    void GoToShoptype();
    /// The place of the panel that it scrolls to, each time that `calls` grows.
    Prop<int> goal{*this, "goal"}, calls{*this, "calls"};

private:
    void frame() override { drawNext(); }
    void drawNext();
    void refresh();
    /// Null where there is none.
    Panel* find(ShopPanel kind) const;
    void fill(Panel& panel);
    void fillWithAssets(Panel& panel);
    void scrollTo(const Panel& panel);

    const char* const place;
};
