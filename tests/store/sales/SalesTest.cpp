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

using Span::Hour;

/// Fixture for limited sales, which the server offers at the player levels 3, 5 and 8.
struct SalesAtHome : HomeWorld {
    /// Sets the player's level, as after a match. This opens the level's sale, which is closed again if
    /// `closesIt` is true.
    void reach(int level, bool closesIt = true) {
        auto record = "default/Y/" + hub().getCurrentUserId();
        setServerValue(record + "/m/l", level);
        setServerValue(record + "/m/p", 12);
        wait(2);
        if (auto* popup = findScreen<SalePopup>(); popup && closesIt) press(popup->closeBtn);
    }
    static HomeEntry& icon(const char* name) {
        auto* icons = home().tabViewScroll.page(TabNumber::Home)->node("icons");
        return dynamic_cast<HomeEntry&>(*icons->node(name));
    }
    static HomeEntry& sale() { return icon("LimitedSaleIcon"); }
    /// Opens the home screen again, after the minimum time between daily popups.
    void comeHome() {
        app().scenes().load("Elsewhere");
        wait(12);
        visit(2);
    }
    /// Moves the clock forward in one step, as if the app had been paused.
    void sleep(double hours) {
        utc += int64_t(hours * Hour);
        wait(3);
    }
    void pay(Button& offer) {
        press(offer, 0.5);
        press(openScreen<TestStorePage>().buyBtn, 1);
    }
};

/// Fixture with a guest who has already played online, and whose app shows the home screen.
struct Sales : SalesAtHome {
    Sales() {
        reach(1);
        visit(2);
    }
};

TEST_F(Sales, NewLevelStartsASaleThatOpensOnce) {
    EXPECT_FALSE(sale().shown());
    reach(4);
    EXPECT_FALSE(sale().shown()) << "there is no sale for this level";
    reach(5, false);
    ASSERT_TRUE(sale().shown());
    auto& popup = openScreen<SalePopup>();
    EXPECT_EQ(popup.offer[0].amount.text() + " for " + popup.offer[0].price.text(), "1,000 for $4.99");
    EXPECT_EQ(popup.usualPrice.text(), "In the shop: $9.99");
    press(popup.closeBtn);
    comeHome();
    EXPECT_FALSE(findScreen<SalePopup>());
    EXPECT_TRUE(sale().shown());
}

TEST_F(Sales, SaleDoesNotOpenOverAnotherPopup) {
    press(icon("DirectAssetSaleBtn"));
    reach(5, false);
    EXPECT_FALSE(findScreen<SalePopup>());
    press(openScreen<DirectAssetSale>().closeBtn, 5);
    EXPECT_FALSE(findScreen<SalePopup>());
    EXPECT_TRUE(sale().shown());
}

TEST_F(Sales, NextSaleBeginsAfterTheCountdown) {
    reach(5);
    EXPECT_THAT(sale().note.text(), StartsWith("47:59:5"));
    press(sale());
    sleep(47.9);
    EXPECT_THAT(sale().note.text(), StartsWith("00:05:5"));
    EXPECT_THAT(openScreen<SalePopup>().timerView.text(), HasSubstr("00:05:5"));
    sleep(1); // the sale ends during the pause
    EXPECT_THAT(sale().note.text(), StartsWith("47:59:5"));
}

TEST_F(Sales, WrongDeviceClockDoesNotChangeTheSale) {
    reach(3);
    auto end = limitedSale().end();
    ASSERT_GT(end, 0);
    for (int hours : {-100, 50}) {
        SCOPED_TRACE(hours);
        auto away = std::move(server);
        utc += int64_t(hours * Hour);
        wait(3);
        EXPECT_LE(limitedSale().end() - serverNow(), 24 * Hour) << "not even without a server";
        utc -= int64_t(hours * Hour);
        server = std::move(away);
        wait(10);
        EXPECT_EQ(limitedSale().end(), end);
        EXPECT_TRUE(sale().shown());
    }
}

TEST_F(Sales, PurchaseOnAnyScreenEndsTheSale) {
    reach(5);
    press(sale());
    pay(openScreen<SalePopup>().offer[0].shopItemButton);
    EXPECT_FALSE(limitedSale().isSaleActive());
    wait(2);
    EXPECT_FALSE(findScreen<SalePopup>() || sale().shown());
    EXPECT_GE(serverValue("default/Y/" + game.uid() + "/m/u"), 1000);
    reach(8);
    ASSERT_TRUE(sale().shown());
    purchases().Buy(limitedSale().packs().front().skuId, {});
    wait(0.5);
    press(openScreen<TestStorePage>().buyBtn);
    EXPECT_FALSE(sale().shown()) << "a purchase in the shop also ends the sale";
}

TEST_F(Sales, SaleBelongsToItsAccount) {
    reach(3);
    ASSERT_TRUE(sale().shown());
    auto end = limitedSale().end();
    auto uid = game.uid();
    accountSession().signOutUser();
    wait(1);
    signIn(game);
    ASSERT_NE(game.uid(), uid);
    EXPECT_FALSE(limitedSale().isSaleActive());
    EXPECT_NE(limitedSale().end(), end);
}

TEST_F(Sales, InvalidStoredSaleIsIgnored) {
    Prefs::LimitedSaleEndTime = "27/12/2026 10:15:00 PM";
    Prefs::LimitedSaleData = R"({"errorCode":0,"extra_params":{"hours":24,"shopDetail":[{"skuId":"old"}]}})";
    EXPECT_FALSE(limitedSale().isSaleActive());
    Prefs::SaleRemoteConfigData = R"({"3":999})"; // the server has no such sale
    reach(3);
    EXPECT_FALSE(sale().shown());
    Prefs::SaleRemoteConfigData = R"({"3":"301"})";
    reach(3);
    comeHome();
    EXPECT_TRUE(sale().shown());
}

TEST_F(Sales, OneTimeOfferCanBeBoughtOnce) {
    savedDeals().SetSavedLockedDealsData(
        LockedDealsData{.code = 201}); // no deals, so that the offer is shown
    comeHome();
    auto& icon = this->icon("OneTimeSaleIcon");
    ASSERT_TRUE(icon.shown());
    EXPECT_EQ(find<HomeSales>()->oneTimeProduct(), "once_coins_90000");
    press(icon);
    auto& popup = openScreen<SalePopup>();
    EXPECT_FALSE(popup.timerView.shown()) << "the offer has no countdown";
    pay(popup.offer[0].shopItemButton);
    wait(2);
    EXPECT_FALSE(findScreen<SalePopup>() || icon.shown());
    EXPECT_EQ(std::ranges::count(events, "in_app_purchase once_coins_90000"), 1);
    reach(2);
    comeHome();
    EXPECT_FALSE(this->icon("OneTimeSaleIcon").shown());
    Prefs::OneTimeSaleShopConfigId = 301;
    comeHome();
    EXPECT_TRUE(this->icon("OneTimeSaleIcon").shown()) << "another offer";
    Prefs::isPurchaser = 0;
    comeHome();
    EXPECT_FALSE(this->icon("OneTimeSaleIcon").shown())
        << "the offer is only for players who have paid before";
}

TEST_F(Sales, BoughtAssetsLeaveTheSale) {
    auto& icon = this->icon("DirectAssetSaleBtn");
    ASSERT_TRUE(icon.shown());
    press(icon);
    auto& popup = openScreen<DirectAssetSale>();
    ASSERT_EQ(popup.panels.size(), 3u);
    press(popup.ForwardArrow);
    int second = popup.panels[1].offer.id;
    pay(popup.panels[1].offer.iapBtn);
    wait(3);
    ASSERT_EQ(popup.panels.size(), 2u);
    for (auto& panel : popup.panels) EXPECT_NE(panel.offer.id, second);
    EXPECT_EQ(popup.page, 1);
    EXPECT_FALSE(popup.ForwardArrow.shown());
    pay(popup.panels[1].offer.iapBtn);
    wait(3);
    pay(popup.panels[0].offer.iapBtn);
    wait(3);
    EXPECT_FALSE(findScreen<DirectAssetSale>() || icon.shown());
}

TEST_F(Sales, ShopButtonOpensTheShop) {
    press(icon("DirectAssetSaleBtn"));
    press(openScreen<DirectAssetSale>().shopBtn);
    EXPECT_EQ(home().tabViewScroll.CurrentPageNumber(), TabNumber::Shop);
    EXPECT_FALSE(findScreen<DirectAssetSale>());
}

TEST_F(SalesAtHome, LimitedSaleNeedsAnOnlineMatch) {
    setServerValue("default/Y/" + game.uid() + "/m/l", 3);
    visit(2);
    EXPECT_FALSE(limitedSale().isSaleActive());
    reach(3);
    EXPECT_TRUE(limitedSale().isSaleActive());
}

TEST_F(SalesAtHome, RestartKeepsTheSale) {
    auto& device = guest(true);
    int64_t end = 0;
    {
        Game::In in(device);
        play(3, 2);
        visit(2);
        reach(5);
        ASSERT_TRUE(sale().shown());
        end = limitedSale().end();
    }
    restart(device);
    signIn(device);
    Game::In in(device);
    visit(2);
    EXPECT_TRUE(sale().shown());
    EXPECT_EQ(limitedSale().end(), end);
}

} // namespace
