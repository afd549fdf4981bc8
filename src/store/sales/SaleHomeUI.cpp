/*
 * Puts three sale icons on the home screen and opens their popups. Every signal that can start,
 * end or reprice a sale leads to refresh(), which decides anew which icons are shown, while
 * frame() only moves the countdown of the limited sale. The popups go through the home popup
 * queue, and each opener checks the offer again, since it may have ended after the icon was last
 * refreshed.
 */
#include "store/sales/SaleHomeUI.h"

#include "backend/hub/FirebaseHelper.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/time/Dates.h"
#include "shell/queue/HomePopupQueue.h"
#include "store/assets/AssetsManager.h"
#include "store/purchases/PurchaseManager.h"
#include "store/sales/DirectAssetSale.h"
#include "store/sales/OneTimeSaleManager.h"
#include "store/sales/SaleManager.h"
#include "store/sales/SalePopup.h"

SaleHomeUI::SaleHomeUI(HomeScreen& home)
    : limitedSaleIcon(home.addIcon("LimitedSaleIcon", "icons/chest.png", "Limited_offer")),
      oneTimeSaleIcon(home.addIcon("OneTimeSaleIcon", "icons/gem.png", "one_time_offer")),
      directAssetSaleBtn(home.addIcon("DirectAssetSaleBtn", "icons/crown.png", "asset_special_offer")) {
    limitedSaleIcon.onClick = showSalePopup;
    oneTimeSaleIcon.onClick = showOneTimeSalePopup;
    directAssetSaleBtn.onClick = showDirectAssetSalePopup;
    limitedSaleIcon.note.show();
    directAssetSaleBtn.note.show();

    for (auto* news : {&limitedSale().saleActions, &oneTimeSale().saleActions, &purchases().onChanged,
                       &assetsManager().onChanged, &hub().onStatsLoaded, &hub().set_Coin_Event})
        news->connect(this, [this] { refresh(); });
    // The signals tell only of later changes, so the first state has to be read here.
    refresh();
}

void SaleHomeUI::refresh() {
    // Both sales are brought up to date before they are asked whether they are on offer.
    limitedSale().getSaleData();
    oneTimeSale().getOneTimeSale();
    limitedSaleIcon.show(limitedSale().isOnOffer());
    oneTimeSaleIcon.show(oneTimeSale().isOnOffer());
    directAssetSaleBtn.show(hasSettledIn() && DirectAssetSale::isOnOffer());
    directAssetSaleBtn.note.term("days_left_X",
                                 {{"X", std::to_string(assetsManager().remainingTimeForDAS())}});
    // Glints until the popup has been opened on the current date, which showDirectAssetSalePopup()
    // stores.
    directAssetSaleBtn.glint = Prefs::DirectAssetSaleLastSeenTime != Dates::getCurrentDate();
}

void SaleHomeUI::frame() {
    // The text is rebuilt only when the second hand has moved, not in each frame. The lower bound
    // keeps a sale that is just over at zero: an end of 5000 at server time 5200 gives 0, not
    // -200.
    if (limitedSaleIcon.shown() && secondHand.hasMoved())
        limitedSaleIcon.note = timeLeftText(std::max<int64_t>(0, limitedSale().end() - serverNow()));
}

// --- The popups

namespace {

void show(HomePopupType type, Sale& sale) {
    if (sale.isOnOffer())
        homePopupQueue().ShowOverlayPopup(
            {type, [&sale](Object& scene) { return &scene.make<SalePopup>(sale); }});
}

} // namespace

void showSalePopup() { show(HomePopupType::LimitedSalePopup, limitedSale()); }

void showOneTimeSalePopup() { show(HomePopupType::SalePopup, oneTimeSale()); }

void showDirectAssetSalePopup() {
    if (!DirectAssetSale::isOnOffer()) return;
    Prefs::DirectAssetSaleLastSeenTime = Dates::getCurrentDate();
    homePopupQueue().ShowOverlayPopup(
        {HomePopupType::DirectAssetSale, [](Object& scene) { return &scene.make<DirectAssetSale>(); }});
}
