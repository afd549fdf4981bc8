#include "store/sales/DirectAssetSale.h"

#include "shared/prefs/ShopPrefs.h"
#include "shell/home/HomeScreen.h"
#include "store/assets/AssetsManager.h"
#include "store/purchases/PurchaseManager.h"
#include "time/Dates.h"

namespace {

/// Returns the items on sale that the player can buy. Leaves out items that this version of the game has no
/// picture of.
std::vector<const AssetConfig*> purchasableAssets() {
    auto ids = assetsManager().directAssetSaleAssets();
    // The popup begins with the second item on sale.
    if (ids.size() > 1) std::swap(ids[0], ids[1]);
    std::vector<const AssetConfig*> assets;
    for (int id : ids) {
        auto* asset = assetsManager().GetAssetByID(id);
        if (!asset || assetsManager().GetAssetStatus(id, asset->type) >= AssetStatus::Owned) continue;
        bool hasPicture = assetsList().IsAssetAvailable(id, asset->type);
        if (hasPicture && !purchases().getPrice(asset->skuid).empty()) assets.push_back(asset);
    }
    return assets;
}

const char* typeTerm(const AssetConfig& asset) {
    static constexpr const char* kinds[] = {"asset_strikers", "asset_boards", "asset_tokens", "asset_avatars",
                                            "asset_frames"};
    return kinds[size_t(asset.type)];
}

} // namespace

bool DirectAssetSale::isOnOffer() {
    return Prefs::DirectAssetSaleActive && assetsManager().remainingTimeForDAS() > 0 &&
           !purchasableAssets().empty();
}

bool DirectAssetSale::isUnseen() {
    return Prefs::DirectAssetSaleLastSeenTime != Dates::getCurrentDate() && isOnOffer();
}

DirectAssetSale::DirectAssetSale() : PagedPopup("DirectAssetSale") {
    for (auto* asset : purchasableAssets()) {
        auto& panel = panels.add();
        panel.offer.Init(asset->id, asset->type);
        panel.kind.term(typeTerm(*asset));
        panel.qualities.showFor(asset->id, asset->type);
    }
    remainingTime.term("days_left_X", {{"X", std::to_string(assetsManager().remainingTimeForDAS())}});

    // For this many seconds, a bought item is shown as owned. Then its page is removed.
    constexpr double CelebrationSeconds = 2.2;
    assetsManager().onChanged.connect(this, [this] {
        for (auto& panel : panels)
            if (panel.offer.owned && !isPending("HandleAllDASViews"))
                later("HandleAllDASViews", CelebrationSeconds, [this] { HandleAllDASViews(); });
    });
    auto* home = find<HomeScreen>();
    shopBtn.show(home && home->hasPage(TabNumber::Shop));
    shopBtn.onClick = [this] { OnclickBuyNowBtn(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    page.onChange.connect(this, [this](int) { disableHiddenPages(); });
    // Shows the first page.
    ArrowBtnClick(0);
    disableHiddenPages();
}

void DirectAssetSale::disableHiddenPages() {
    for (auto& panel : panels) panel.offer.interactable = panels.indexOf(panel) == page;
}

/// Removes the pages of items that the player owns now. Closes the popup if no page is left.
void DirectAssetSale::HandleAllDASViews() {
    for (size_t i = panels.size(); i-- > 0;) // backwards, because removing a panel moves those after it
        if (panels[i].offer.owned) panels.remove(panels[i]);
    if (panels.empty()) return HideAnim();
    ArrowBtnClick(std::min(page.get(), pageCount() - 1));
    disableHiddenPages();
}

void DirectAssetSale::OnclickBuyNowBtn() {
    HideAnim([] {
        if (auto* home = find<HomeScreen>()) home->ShopBtn_OnClick(int(ShopPanel::Coins));
    });
}
