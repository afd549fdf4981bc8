#include "backend/hub/AccountSession.h"
#include "home/HomeWorld.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/HomeSales.h"
#include "shared/session/SavedDeals.h"
#include "store/assets/AssetsManager.h"
#include "store/purchases/TestStorePage.h"
#include "store/sales/DirectAssetSale.h"
#include "store/sales/OneTimeSaleManager.h"
#include "store/sales/SaleManager.h"
#include "store/sales/SalePopup.h"
#include "store/sales/SalePrefs.h"
#include "time/Spans.h"

using testing::HasSubstr;
using testing::StartsWith;

namespace {

using Span::Hour, Span::Minute;

/// Fixture for limited sales, which begin when an online player reaches level 3, 5 or 8.
struct SalesAtHome : HomeWorld {
    /// Levels with a sale: 400,000 coins for 24 hours, 1,000 gems for 48 hours, and 2,500,000 coins.
    static constexpr int CoinSaleLevel = 3, GemSaleLevel = 5, LastSaleLevel = 8;

    /// Sets the player's level, as after an online match. If the level has a sale, its popup opens.
    void reachLevel(int level) {
        setLevelOnServer(hub().getCurrentUserId(), level);
        setServerValue("default/Y/" + hub().getCurrentUserId() + "/m/p", 12); // number of online matches
        wait(2);
    }
    void reachLevelAndCloseSale(int level) {
        reachLevel(level);
        if (auto* popup = findScreen<SalePopup>()) press(popup->closeBtn);
    }
    static HomeEntry& limitedSaleIcon() { return homeIcon("LimitedSaleIcon"); }
    static HomeEntry& oneTimeSaleIcon() { return homeIcon("OneTimeSaleIcon"); }
    static HomeEntry& itemSaleIcon() { return homeIcon("DirectAssetSaleBtn"); }
    void buy(Button& offer) {
        press(offer, 0.5);
        press(openScreen<TestStorePage>().buyBtn, 1);
    }
};

/// Fixture with a guest who has already played online, and whose app shows the home screen.
struct Sales : SalesAtHome {
    Sales() {
        reachLevelAndCloseSale(1);
        openHome(2);
    }
};

// --- The limited sale

TEST_F(Sales, NewLevelStartsASaleThatOpensOnce) {
    EXPECT_FALSE(limitedSaleIcon().shown());
    reachLevel(4);
    EXPECT_FALSE(limitedSaleIcon().shown()) << "there is no sale for this level";
    reachLevel(GemSaleLevel);
    ASSERT_TRUE(limitedSaleIcon().shown());
    auto& popup = openScreen<SalePopup>();
    EXPECT_EQ(popup.offer[0].amount.text(), "1,000") << "the gems of this level's sale";
    EXPECT_EQ(popup.offer[0].price.text(), "$4.99");
    EXPECT_EQ(popup.usualPrice.text(), "In the shop: $9.99");
    press(popup.closeBtn);
    returnHome();
    EXPECT_FALSE(findScreen<SalePopup>()) << "the popup opens only once";
    EXPECT_TRUE(limitedSaleIcon().shown());
}

// The popup of a new sale doesn't open later, either. The player can open it by its icon.
TEST_F(Sales, SaleDoesNotOpenOverAnotherPopup) {
    press(itemSaleIcon());
    reachLevel(GemSaleLevel);
    EXPECT_FALSE(findScreen<SalePopup>());
    press(openScreen<DirectAssetSale>().closeBtn, 5);
    EXPECT_FALSE(findScreen<SalePopup>());
    EXPECT_TRUE(limitedSaleIcon().shown());
}

TEST_F(Sales, NextSaleBeginsAfterTheCountdown) {
    reachLevelAndCloseSale(GemSaleLevel); // the sale lasts 48 hours, and began a few seconds ago
    EXPECT_THAT(limitedSaleIcon().note.text(), StartsWith("47:59:5"));
    press(limitedSaleIcon());
    pauseApp(48 * Hour - 6 * Minute);
    EXPECT_THAT(limitedSaleIcon().note.text(), StartsWith("00:05:5"));
    EXPECT_THAT(openScreen<SalePopup>().timerView.text(), HasSubstr("00:05:5"));
    pauseApp(Hour); // the sale ends during the pause
    EXPECT_THAT(limitedSaleIcon().note.text(), StartsWith("47:59:5")) << "a new sale of 48 hours";
}

TEST_F(Sales, WrongDeviceClockDoesNotChangeTheSale) {
    reachLevelAndCloseSale(CoinSaleLevel); // the sale lasts 24 hours
    auto end = limitedSale().end();
    ASSERT_GT(end, 0);
    for (int hoursAhead : {-100, 50}) {
        SCOPED_TRACE(hoursAhead);
        utc += hoursAhead * Hour;
        waitWithoutServer(3);
        EXPECT_LE(limitedSale().end() - serverNow(), 24 * Hour)
            << "without the server's clock, the sale is still not longer than at its start";
        utc -= hoursAhead * Hour;
        wait(10);
        EXPECT_EQ(limitedSale().end(), end);
        EXPECT_TRUE(limitedSaleIcon().shown());
    }
}

TEST_F(Sales, PurchaseOnAnyScreenEndsTheSale) {
    reachLevelAndCloseSale(GemSaleLevel);
    press(limitedSaleIcon());
    buy(openScreen<SalePopup>().offer[0].shopItemButton);
    EXPECT_FALSE(limitedSale().isSaleActive());
    wait(2);
    EXPECT_FALSE(findScreen<SalePopup>() || limitedSaleIcon().shown());
    EXPECT_GE(gemsOnServer(game.uid()), 1000) << "the gems of the sale";

    reachLevelAndCloseSale(LastSaleLevel);
    ASSERT_TRUE(limitedSaleIcon().shown());
    purchases().Buy(limitedSale().packs().front().skuId, {});
    wait(0.5);
    press(openScreen<TestStorePage>().buyBtn);
    EXPECT_FALSE(limitedSaleIcon().shown()) << "a purchase in the shop also ends the sale";
}

TEST_F(Sales, SaleBelongsToItsAccount) {
    reachLevelAndCloseSale(CoinSaleLevel);
    ASSERT_TRUE(limitedSaleIcon().shown());
    auto end = limitedSale().end();
    auto firstAccount = game.uid();
    accountSession().signOutUser();
    wait(1);
    signIn(game); // as a new guest
    ASSERT_NE(game.uid(), firstAccount);
    EXPECT_FALSE(limitedSale().isSaleActive());
    EXPECT_NE(limitedSale().end(), end) << "the new guest has no sale";
}

TEST_F(Sales, InvalidStoredSaleIsIgnored) {
    Prefs::LimitedSaleEndTime = "27/12/2026 10:15:00 PM"; // must be a number
    Prefs::LimitedSaleData = R"({"errorCode":0,"extra_params":{"hours":24,"shopDetail":[{"skuId":"old"}]}})";
    EXPECT_FALSE(limitedSale().isSaleActive());

    // This setting has the number of the sale for each level.
    Prefs::SaleRemoteConfigData = R"({"3":999})"; // the server has no such sale
    reachLevelAndCloseSale(3);
    EXPECT_FALSE(limitedSaleIcon().shown());
    Prefs::SaleRemoteConfigData = R"({"3":"301"})"; // valid, although the number is a text
    reachLevelAndCloseSale(3);
    returnHome();
    EXPECT_TRUE(limitedSaleIcon().shown());
}

TEST_F(SalesAtHome, LimitedSaleNeedsAnOnlineMatch) {
    setLevelOnServer(game.uid(), CoinSaleLevel); // without a match
    openHome(2);
    EXPECT_FALSE(limitedSale().isSaleActive());
    reachLevelAndCloseSale(CoinSaleLevel); // with some online matches
    EXPECT_TRUE(limitedSale().isSaleActive());
}

TEST_F(SalesAtHome, RestartKeepsTheSale) {
    auto& device = guest(StoresData);
    int64_t end = 0;
    {
        Game::In in(device);
        setProgress(/*matches=*/3, /*levels=*/2);
        openHome(2);
        reachLevelAndCloseSale(GemSaleLevel);
        ASSERT_TRUE(limitedSaleIcon().shown());
        end = limitedSale().end();
    }
    restart(device);
    signIn(device);
    Game::In in(device);
    openHome(2);
    EXPECT_TRUE(limitedSaleIcon().shown());
    EXPECT_EQ(limitedSale().end(), end);
}

// --- The one-time offer, and the sale of items

TEST_F(Sales, OneTimeOfferCanBeBoughtOnce) {
    const int noDealLeft = 201; // a code of the server; the deals' icon would take turns with the offer's
    savedDeals().SetSavedLockedDealsData(LockedDealsData{.code = noDealLeft});
    returnHome();
    ASSERT_TRUE(oneTimeSaleIcon().shown());
    EXPECT_EQ(find<HomeSales>()->oneTimeProduct(), "once_coins_90000");
    press(oneTimeSaleIcon());
    auto& popup = openScreen<SalePopup>();
    EXPECT_FALSE(popup.timerView.shown()) << "the offer has no countdown";
    buy(popup.offer[0].shopItemButton);
    wait(2);
    EXPECT_FALSE(findScreen<SalePopup>() || oneTimeSaleIcon().shown());
    EXPECT_EQ(std::ranges::count(events, "in_app_purchase pur_=once_coins_90000"), 1);

    reachLevelAndCloseSale(2);
    returnHome();
    EXPECT_FALSE(oneTimeSaleIcon().shown());
    Prefs::OneTimeSaleShopConfigId = 301; // the server's configuration names another offer
    returnHome();
    EXPECT_TRUE(oneTimeSaleIcon().shown()) << "the player hasn't bought this one";
    Prefs::isPurchaser = 0;
    returnHome();
    EXPECT_FALSE(oneTimeSaleIcon().shown()) << "the offer is only for selected players";
}

TEST_F(Sales, BoughtItemsLeaveTheSale) {
    ASSERT_TRUE(itemSaleIcon().shown());
    press(itemSaleIcon());
    auto& popup = openScreen<DirectAssetSale>();
    ASSERT_EQ(popup.panels.size(), 3u) << "one page for each item on sale";
    press(popup.ForwardArrow);
    int boughtItem = popup.panels[1].offer.id;
    buy(popup.panels[1].offer.iapBtn);
    wait(3);
    ASSERT_EQ(popup.panels.size(), 2u);
    for (auto& panel : popup.panels) EXPECT_NE(panel.offer.id, boughtItem);
    EXPECT_EQ(popup.page, 1);
    EXPECT_FALSE(popup.ForwardArrow.shown());

    for (size_t remaining : {1, 0}) {
        buy(popup.panels[remaining].offer.iapBtn);
        wait(3);
    }
    EXPECT_FALSE(findScreen<DirectAssetSale>() || itemSaleIcon().shown());
}

TEST_F(Sales, ShopButtonOpensTheShop) {
    press(itemSaleIcon());
    press(openScreen<DirectAssetSale>().shopBtn);
    EXPECT_EQ(home().tabViewScroll.CurrentPageNumber(), TabNumber::Shop);
    EXPECT_FALSE(findScreen<DirectAssetSale>());
}

} // namespace
