/*
 * Builds one page for each locked asset of the direct sale and sells it through the purchase
 * manager. left() decides what is for sale, both for isOnOffer() and for the pages. Afterwards two
 * signals keep the popup current: changed purchases renew the prices, and changed assets remove
 * the pages of what is no longer locked. A purchase reports back to its own panel only; the page
 * goes when the assets change.
 */
#include "store/sales/DirectAssetSale.h"

#include "shared/AvatarsList.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/UserPrefs.h"
#include "shell/home/HomeScreen.h"
#include "store/assets/AssetsManager.h"
#include "store/purchases/PurchaseManager.h"

namespace {

/// Those on sale that the player doesn't have.
std::vector<const AssetConfig*> left() {
    std::vector<const AssetConfig*> assets;
    // An id without a known asset is passed over, as is an asset in any state but `Locked`.
    for (int id : assetsManager().directAssetSaleAssets())
        if (auto* asset = assetsManager().GetAssetByID(id); asset && asset->status == AssetConfig::Locked)
            assets.push_back(asset);
    return assets;
}

} // namespace

bool DirectAssetSale::isOnOffer() {
    // One priced asset is enough. The cheap checks come first, so the list is built only while the
    // sale runs.
    return Prefs::DirectAssetSaleActive && assetsManager().remainingTimeForDAS() > 0 &&
           std::ranges::any_of(left(), [](auto* asset) { return !purchases().getPrice(asset->skuid).empty(); });
}

DirectAssetSale::DirectAssetSale() : PagedPopup("DirectAssetSale") {
    static constexpr const char* kinds[] = {"asset_striker", "asset_board", "asset_tokens", "asset_avatar",
                                            "asset_frame"};
    for (auto* asset : left()) {
        auto& panel = panels.add(asset->id);
        panel.type = int(asset->type);
        panel.look = assetsList().GetAssets(asset->id, asset->type).look;
        panel.portrait = AvatarsList::getImage(UserPrefs::getUserAvatar());
        panel.assetName = asset->AssetName;
        // The type is the index into `kinds`, so the names must keep the order of `AssetType`.
        panel.kindTxt.term(kinds[size_t(asset->type)]);
        // The panel's own button holds this handler, so the reference to the panel doesn't outlive
        // it.
        panel.buyBtn.onClick = [this, &panel] { OnClickIAP(panel); };
    }
    remainingTime.term("days_left_X", {{"X", std::to_string(assetsManager().remainingTimeForDAS())}});
    SetPriceToAllTxts();
    purchases().onChanged.connect(this, [this] { SetPriceToAllTxts(); });
    assetsManager().onChanged.connect(this, [this] { HandleAllDASViews(); });
    auto* home = find<HomeScreen>();
    shopBtn.show(home && home->hasPage(TabNumber::Shop));
    shopBtn.onClick = [this] { OnclickBuyNowBtn(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    ArrowBtnClick(0);
}

/// What was bought has no page any more. After the last one there is nothing to see here.
void DirectAssetSale::HandleAllDASViews() {
    auto forSale = left();
    // Goes from the back, because a removal moves the later rows down: when row 1 of 3 goes, the
    // old row 2 has already been checked.
    for (size_t i = panels.size(); i-- > 0;)
        if (!std::ranges::count(forSale, panels[i].asset, &AssetConfig::id)) panels.remove(panels[i]);
    if (panels.empty()) return HideAnim();
    // Stays on the current page if it still exists. On page 2 of three, with one removed, min(2,
    // 1) leads to page 1, the new last one.
    ArrowBtnClick(std::min(page.get(), pageCount() - 1));
}

void DirectAssetSale::SetPriceToAllTxts() {
    for (auto& panel : panels) {
        auto* asset = assetsManager().GetAssetByID(panel.asset);
        panel.priceTxt = asset ? purchases().getPrice(asset->skuid) : "";
        // A panel whose purchase is running stays locked, even if new prices arrive meanwhile.
        panel.buyBtn.interactable = !panel.priceTxt.text().empty() && !panel.loading.IsActive();
    }
}

void DirectAssetSale::OnClickIAP(Panel& panel) {
    auto* asset = assetsManager().GetAssetByID(panel.asset);
    if (!asset) return;
    panel.loading.show();
    panel.buyBtn.interactable = false;
    purchases().Buy(asset->skuid, {&panel, [this, &panel](Purchase) {
                                       // The loading sign has to go first, since
                                       // SetPriceToAllTxts() leaves the button locked while it is
                                       // active.
                                       panel.loading.hide();
                                       SetPriceToAllTxts();
                                   }});
}

void DirectAssetSale::OnclickBuyNowBtn() {
    // The home screen is looked up only when the callback runs, and captures nothing of this
    // popup.
    HideAnim([] {
        if (auto* home = find<HomeScreen>()) home->ShopBtn_OnClick(int(ShopPanel::Assets));
    });
}
