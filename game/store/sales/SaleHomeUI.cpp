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

constexpr int NobodysTurn = -1, SalesTurn = 0, DealsTurn = 1;

/// True if both the one-time offer and the deals are available. Their icons share one position on the home
/// screen.
bool sharesItsPlace() {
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
    takeTurns();

    for (auto* news : {&savedDeals().onTurn, &limitedSale().saleActions, &oneTimeSale().saleActions,
                       &purchases().onChanged, &assetsManager().onChanged, &statsSync().onStatsLoaded,
                       &statsSync().set_Coin_Event})
        news->connect(this, [this] { refresh(); });
    refresh();
}

/// Shows the icons of the one-time offer and of the deals in turn. They are swapped a moment after the home
/// screen has opened.
void SaleHomeUI::takeTurns() {
    constexpr double Look = 0.8;
    auto& turn = savedDeals().LastShownSaleOrLockedDeal;
    if (!sharesItsPlace()) {
        turn = NobodysTurn;
        return;
    }
    if (turn == NobodysTurn) turn = DealsTurn;
    later("Turn", Look, [&turn] {
        turn = turn == SalesTurn ? DealsTurn : SalesTurn;
        savedDeals().onTurn();
    });
}

void SaleHomeUI::refresh() {
    limitedSale().getSaleData();
    oneTimeSale().getOneTimeSale();
    auto& turn = savedDeals().LastShownSaleOrLockedDeal;
    if (turn == NobodysTurn && sharesItsPlace()) turn = DealsTurn; // the deals' icon is visible already
    limitedSaleIcon.show(limitedSale().isOnOffer());
    oneTimeSaleIcon.show(oneTimeSale().isOnOffer() && turn != DealsTurn);
    if (oneTimeSaleIcon.shown() && oneTimeSale().packs().front().itemType == "gems") {
        oneTimeSaleIcon.picture = "icons/gem.png";
        oneTimeSaleIcon.caption.term("account_gems");
    }
    directAssetSaleBtn.show(DirectAssetSale::isOnOffer());
    int days = assetsManager().remainingTimeForDAS();
    directAssetSaleBtn.note.term(daysTerm(days), {{"X", std::to_string(days)}});
    directAssetSaleBtn.glint = DirectAssetSale::isNews();
}

void SaleHomeUI::frame() {
    if (limitedSaleIcon.shown() && secondHand.hasMoved())
        limitedSaleIcon.note = timeLeftText(limitedSale().end() - serverNow());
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
