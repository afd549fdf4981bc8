#include "store/sales/SaleHomeUI.h"

#include "backend/hub/StatsSync.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/SavedDeals.h"
#include "shared/time/Countdown.h"
#include "shell/queue/HomePopupQueue.h"
#include "store/assets/AssetsManager.h"
#include "store/purchases/PurchaseManager.h"
#include "store/sales/DirectAssetSale.h"
#include "store/sales/OneTimeSaleManager.h"
#include "store/sales/SaleManager.h"
#include "store/sales/SalePopup.h"
#include "time/Dates.h"

namespace {

constexpr int NeitherIcon = -1, SaleIcon = 0, DealsIcon = 1;

/// True if both the one-time offer and the deals are available. Their icons share one position on the home
/// screen.
bool sharesIconSlot() {
    auto* deals = savedDeals().SavedLockedDealsData();
    return deals && !deals->allClaimed() && oneTimeSale().isOnOffer();
}

} // namespace

SaleHomeUI::SaleHomeUI(HomeScreen& home)
    : limitedSaleIcon(home.addIcon("LimitedSaleIcon", "icons/sale.png", "offer")),
      oneTimeSaleIcon(home.addIcon("OneTimeSaleIcon", "icons/coin.png", "account_coins")),
      directAssetSaleBtn(home.addIcon("DirectAssetSaleBtn", "icons/crown.png", "offer")) {
    limitedSaleIcon.onClick = showSalePopup;
    oneTimeSaleIcon.onClick = showOneTimeSalePopup;
    directAssetSaleBtn.onClick = showDirectAssetSalePopup;
    for (auto* icon : {&limitedSaleIcon, &directAssetSaleBtn}) icon->note.show();
    alternateIcons();

    // Each of these events can show, hide or change an icon.
    for (auto* event : {&savedDeals().onIconChange, &limitedSale().saleActions, &oneTimeSale().saleActions,
                        &purchases().onChanged, &assetsManager().onChanged, &statsSync().onStatsLoaded,
                        &statsSync().set_Coin_Event})
        event->connect(this, [this] { refresh(); });
    refresh();
}

/// Shows the icons of the one-time offer and of the deals in turn. They are swapped a moment after the home
/// screen has opened.
void SaleHomeUI::alternateIcons() {
    constexpr double SwapDelay = 0.8;
    auto& shownIcon = savedDeals().LastShownSaleOrLockedDeal;
    if (!sharesIconSlot()) {
        shownIcon = NeitherIcon;
        return;
    }
    if (shownIcon == NeitherIcon) shownIcon = DealsIcon;
    later("Turn", SwapDelay, [&shownIcon] {
        shownIcon = shownIcon == SaleIcon ? DealsIcon : SaleIcon;
        savedDeals().onIconChange();
    });
}

void SaleHomeUI::refresh() {
    // These calls request a new sale if the player can get one.
    limitedSale().getSaleData();
    oneTimeSale().getOneTimeSale();
    auto& shownIcon = savedDeals().LastShownSaleOrLockedDeal;
    // The one-time offer and the deals share a place on the home screen. The deals' icon is already there.
    if (shownIcon == NeitherIcon && sharesIconSlot()) shownIcon = DealsIcon;
    limitedSaleIcon.show(limitedSale().isOnOffer());
    oneTimeSaleIcon.show(oneTimeSale().isOnOffer() && shownIcon != DealsIcon);
    if (oneTimeSaleIcon.shown() && oneTimeSale().packs().front().itemType == "gems") {
        oneTimeSaleIcon.picture = "icons/gem.png";
        oneTimeSaleIcon.caption.term("account_gems");
    }
    directAssetSaleBtn.show(DirectAssetSale::isOnOffer());
    int days = assetsManager().remainingTimeForDAS();
    directAssetSaleBtn.note.term(daysTerm(days), {{"X", std::to_string(days)}});
    directAssetSaleBtn.glint = DirectAssetSale::isUnseen();
}

void SaleHomeUI::frame() {
    if (limitedSaleIcon.shown() && secondHand.updateSecond())
        limitedSaleIcon.note = timeLeftText(limitedSale().end() - serverNow());
}

// --- The popups

namespace {

void showPopup(HomePopupType type, Sale& sale) {
    if (sale.isOnOffer())
        homePopupQueue().ShowOverlayPopup(
            {type, [&sale](Object& scene) { return &scene.make<SalePopup>(sale); }});
}

} // namespace

void showSalePopup() { showPopup(HomePopupType::LimitedSalePopup, limitedSale()); }

void showOneTimeSalePopup() { showPopup(HomePopupType::SalePopup, oneTimeSale()); }

void showDirectAssetSalePopup() {
    if (!DirectAssetSale::isOnOffer()) return;
    Prefs::DirectAssetSaleLastSeenTime = Dates::getCurrentDate();
    homePopupQueue().ShowOverlayPopup(
        {HomePopupType::DirectAssetSale, [](Object& scene) { return &scene.make<DirectAssetSale>(); }});
}
