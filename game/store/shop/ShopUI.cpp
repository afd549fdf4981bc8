#include "store/shop/ShopUI.h"

#include "shared/prefs/ShopPrefs.h"
#include "store/assets/AssetsManager.h"
#include "store/sales/SaleManager.h"
#include "store/shop/ShopRedirectionManager.h"

#include <algorithm>

namespace {

struct PanelInfo {
    ShopPanel panel;
    const char *term, *icon, *note;
};
/// The panels of the shop, in this order. Voice calls have no panel, because they are free.
constexpr PanelInfo panelInfos[] = {
    {ShopPanel::Coins, "account_coins", "icons/coin.png", ""},
    {ShopPanel::Gems, "account_gems", "icons/gem.png", ""},
    {ShopPanel::Boosters, "Boosters", "icons/bolt-blue.png", "test_store_booster"},
    {ShopPanel::Assets, "asset_store", "strikers/champion.png", ""},
};

/// True if the panel has something to sell. Items are sold only while their sale is running.
bool isSold(ShopPanel panel) {
    return panel != ShopPanel::Assets || !assetsManager().directAssetSaleAssets().empty();
}

} // namespace

ShopUI::Panel::Panel(ShopPanel kind) : kind(kind) {
    auto& info = *std::ranges::find(panelInfos, kind, &PanelInfo::panel);
    title.term(info.term);
    icon = info.icon;
    if (*info.note) note.term(info.note); // some panels have no note
    note.show(*info.note);
}

ShopUI::ShopUI(Node& parent, const char* placement) : Group(parent, "shopui"), placement(placement) {
    purchases().onChanged.connect(this, [this] { refresh(); });
    limitedSale().saleActions.connect(this, [this] { refresh(); });
    assetsManager().onChanged.connect(this, [this] { refresh(); });
    refresh();
}

void ShopUI::refresh() {
    // The text `closed` is visible while the app store can't be reached, because no price is known then.
    closed.show(!purchases().IsInitialized());
    for (auto& info : panelInfos) {
        auto* panel = find(info.panel);
        if (!panel && isSold(info.panel)) {
            panel = &allContentPanels.add(info.panel);
            panel->tab.onClick = [this, panel] { scrollTo(*panel); };
        } else if (panel && !isSold(info.panel)) {
            allContentPanels.remove(*panel);
            panel = nullptr;
        }
        if (panel) fill(*panel);
    }
}

ShopUI::Panel* ShopUI::find(ShopPanel kind) const {
    for (auto& panel : allContentPanels)
        if (panel.kind == kind) return &panel;
    return nullptr;
}

void ShopUI::fillWithAssets(Panel& panel) {
    auto& ids = assetsManager().directAssetSaleAssets();
    bool isSame = panel.cards.size() == ids.size();
    for (size_t i = 0; isSame && i < ids.size(); ++i) isSame = panel.cards[i].offer.id == ids[i];
    if (isSame) return;
    panel.cards.clear();
    for (int id : ids)
        if (auto* asset = assetsManager().GetAssetByID(id)) {
            auto& card = panel.cards.add(AssetOffer::Seller::Shop);
            card.Init(id, asset->type);
            card.drawn = false; // `createNextPicture` changes this later
        }
}

void ShopUI::fill(Panel& panel) {
    if (panel.kind == ShopPanel::Assets) return fillWithAssets(panel);
    struct OfferedPack {
        const ShopItem::Pack* pack;
        bool isSale;
    };
    std::vector<OfferedPack> packs;
    constexpr int NoPack = -1;
    auto* redirection = ::find<ShopRedirectionManager>();
    int saleIndex = redirection ? redirection->salePack(panel.kind) : NoPack;
    if (saleIndex != NoPack) packs.push_back({&limitedSale().packs()[size_t(saleIndex)], true});
    if (auto* catalogue = purchases().catalogue(panel.kind))
        for (auto& pack : catalogue->extra_params.shopDetail) packs.push_back({&pack, false});

    auto& items = panel.items;
    bool isSame = items.size() == packs.size(), isBusy = false;
    for (size_t i = 0; i < items.size(); ++i) {
        isBusy |= items[i].isBusy;
        isSame = isSame && items[i].isSamePack(*packs[i].pack, packs[i].isSale);
    }
    if (isSame || isBusy) return; // a busy item calls `fill` again when its purchase is over
    items.clear();
    for (auto [pack, isSale] : packs) {
        auto& item = items.add(*pack, placement, isSale);
        item.onIdle.connect(this, [this, &panel] { fill(panel); });
        item.drawn = false; // `createNextPicture` changes this later
    }
}

/// Creates the picture of one pack in each frame, starting with the requested panel. Creating all at once
/// would delay the page's animation.
void ShopUI::createNextPicture() {
    auto drawOneOf = [](auto& rows) {
        for (auto& row : rows) {
            if (row.drawn) continue;
            row.drawn = true;
            return true;
        }
        return false;
    };
    for (size_t i = 0, count = allContentPanels.size(); i < count; ++i) {
        auto& panel = allContentPanels[(size_t(goal) + i) % count];
        if (drawOneOf(panel.items) || drawOneOf(panel.cards)) return;
    }
}

void ShopUI::scrollTo(const Panel& panel) {
    goal = allContentPanels.indexOf(panel);
    calls += 1; // QML then scrolls, even if `goal` hasn't changed
}

void ShopUI::GoToShoptype() {
    if (auto* panel = find(ShopPanel(Prefs::ShopType.get()))) scrollTo(*panel);
}
