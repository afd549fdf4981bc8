/*
 * Lists the packs on sale, one panel for each row of `looks`. Changed purchases and sale news both
 * lead to refresh(), where fill() compares the packs wanted now with the rows shown and rebuilds a
 * panel only if they differ. Another screen can choose the panel to open through
 * `Prefs::ShopType`, which GoToShoptype() turns into a scroll request.
 */
#include "store/shop/ShopUI.h"

#include "shared/prefs/ShopPrefs.h"
#include "store/sales/SaleManager.h"
#include "store/shop/ShopRedirectionManager.h"

#include <algorithm>

namespace {

struct Look {
    ShopPanel panel;
    const char *term, *icon, *fills;
};
/// What is sold, in this order. Boosters and voice calls aren't, since they would do nothing for the player
/// yet: each needs a row here, and pictures of its packs.
constexpr Look looks[] = {
    {ShopPanel::Coins, "account_coins", "icons/coin.png", "coins"},
    {ShopPanel::Gems, "account_gems", "icons/gem.png", "gems"},
};

} // namespace

ShopUI::Panel::Panel(ShopPanel kind) : kind(kind) {
    // The result is used without a check, so the kind must have a row in `looks`.
    auto& look = *std::ranges::find(looks, kind, &Look::panel);
    title.term(look.term);
    icon = look.icon;
    fills = look.fills;
}

ShopUI::ShopUI(Node& parent, const char* place) : Group(parent, "shopui"), place(place) {
    for (auto& look : looks) {
        auto& panel = allContentPanels.add(look.panel);
        panel.tab.onClick = [this, &panel] { scrollTo(allContentPanels.indexOf(panel)); };
    }
    purchases().onChanged.connect(this, [this] { refresh(); });
    limitedSale().saleActions.connect(this, [this] { refresh(); });
    refresh();
}

void ShopUI::refresh() {
    closed.show(!purchases().IsInitialized());
    for (auto& panel : allContentPanels) fill(panel);
}

void ShopUI::fill(Panel& panel) {
    std::vector<std::pair<const ShopItem::Pack*, bool>> wanted;
    auto* card = find<ShopRedirectionManager>();
    // A negative index means no sale pack for this panel, as does a missing redirection manager. A
    // sale pack comes first, before the catalogue's own.
    if (int offer = card ? card->salePack(panel.kind) : -1; offer >= 0)
        wanted.emplace_back(&limitedSale().packs()[size_t(offer)], true);
    if (auto* catalogue = purchases().catalogue(panel.kind))
        for (auto& pack : catalogue->extra_params.shopDetail) wanted.emplace_back(&pack, false);

    auto& items = panel.items;
    bool isSame = items.size() == wanted.size(), isBusy = false;
    for (size_t i = 0; i < items.size(); ++i) {
        isBusy |= items[i].isBusy;
        // `isSame` is tested first for a reason: with 3 rows and 2 wanted packs it is false from
        // the start, so `wanted[2]` is never read.
        isSame = isSame && items[i].shows(*wanted[i].first, wanted[i].second);
    }
    // A busy row keeps the whole panel as it is, since clearing would remove a row in use. The
    // `onRest` of the rows calls fill() again to catch up.
    if (isSame || isBusy) return;
    items.clear();
    for (auto [pack, isSale] : wanted)
        items.add(*pack, place, isSale).onRest.connect(this, [this, &panel] { fill(panel); });
}

void ShopUI::scrollTo(int panel) {
    goal = panel;
    // Changes with each request, so that asking for the same panel twice can still be noticed.
    calls += 1;
}

void ShopUI::GoToShoptype() {
    constexpr int Nowhere = -1;
    auto kind = ShopPanel(Prefs::ShopType.get());
    // Cleared once read, so the next visit doesn't jump there again. A stored value that fits no
    // panel scrolls nowhere.
    Prefs::ShopType = Nowhere;
    for (auto& panel : allContentPanels)
        if (panel.kind == kind) scrollTo(allContentPanels.indexOf(panel));
}
