#include "home/HomeWorld.h"
#include "rewards/deals/LockedDeals.h"
#include "rewards/deals/LockedDealsManager.h"
#include "rewards/piggy/PiggyBankPopUp.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ShopData.h"
#include "shared/services/HomeSales.h"
#include "store/purchases/PurchaseManager.h"
#include "store/purchases/TestStorePage.h"
#include "store/sales/OneTimeSaleManager.h"
#include "store/sales/SalePopup.h"

namespace {

/// Fixture with a phone and a tablet that use the same account. Both devices show all offers.
struct TwoDevicesBuy : HomeWorld {
    Game &phone = signedInPlayer(Asha, true), &tablet = startOnAnother();
    std::string uid = phone.uid();

    Game& startOnAnother() {
        auto& game = device(true);
        Game::In in(game);
        wait(0.5);
        logIn(Asha);
        EXPECT_EQ(game.uid(), phone.uid());
        markDailyPopupsSeen();
        visit(3);
        return game;
    }
    TwoDevicesBuy() {
        setServerValue("default/Y/" + uid + "/m/p", 12);
        setServerValue("default/Y/" + uid + "/m/l", 2);
        setServerValue("system/rewards/" + uid + "/piggy",
                       {{"c", 1}, {"p1", {{"c", 31000}, {"rc", 50000}}}, {"p2", {{"rc", 200000}}}});
        auto deals = data->rewards->deals;
        for (int i = 0; auto state : {2, 2, 1}) deals[size_t(i++)].state = state;
        setServerValue("system/rewards/" + uid + "/deals",
                       recordJson(ConfigsData{
                           .currentDeal = 3, .deal1 = deals[0], .deal2 = deals[1], .deal3 = deals[2]}));
        for (auto* game : {&phone, &tablet}) {
            Game::In in(*game);
            markDailyPopupsSeen();
            piggyBanks().GetPiggyBankData();
            lockedDeals().GetLockedDealsData();
            visit(3);
        }
    }
    using Goods = TextMap<int64_t>;
    Replies<PurchaseResult> buy(Game& game, const std::string& product, const Goods& shown = {}) {
        Game::In in(game);
        Replies<PurchaseResult> how;
        purchases().Buy(product, shown, how);
        wait(0.5);
        return how;
    }
    void pay(Game& game) {
        Game::In in(game);
        press(openScreen<TestStorePage>().buyBtn);
    }
    bool isStoreOpen(Game& game) {
        Game::In in(game);
        return findScreen<TestStorePage>();
    }
    std::pair<int64_t, int64_t> purse() {
        return {serverValue("default/Y/" + uid + "/m/c"), serverValue("default/Y/" + uid + "/m/u")};
    }
};

TEST_F(TwoDevicesBuy, SimultaneousPurchasesAreBothCredited) {
    const struct {
        std::string product;
        Goods shown;
    } cases[] = {{"once_coins_90000", {{"coins", 90000}}},
                 {"deal_3", {{"coins", 100000}, {"gems", 60}, {"booster", 3}}},
                 {"piggy_1", {{"coins", 31000}}}};
    for (auto& [product, shown] : cases) {
        SCOPED_TRACE(product);
        auto [coins, gems] = purse();
        auto *forCoins = shown.find("coins"), *forGems = shown.find("gems");
        for (auto* game : {&phone, &tablet}) buy(*game, product, shown);
        for (auto* game : {&phone, &tablet}) {
            pay(*game);
            coins += *forCoins;
            gems += forGems ? *forGems : 0;
            EXPECT_EQ(purse(), std::pair(coins, gems));
        }
        for (auto* game : {&phone, &tablet}) {
            EXPECT_EQ(buy(*game, product, shown).last(), PurchaseResult::NotAvailable);
            EXPECT_FALSE(isStoreOpen(*game));
        }
    }
}

TEST_F(TwoDevicesBuy, UsedOffersCloseOnTheOtherDevice) {
    for (auto* product : {"once_coins_90000", "deal_3", "piggy_1"}) {
        buy(phone, product);
        pay(phone);
    }
    auto before = purse();
    Game::In in(tablet);
    ASSERT_TRUE(oneTimeSale().isOnOffer());
    find<HomeSales>()->OnBtnClick_OneTimeSale();
    wait(1);
    press(openScreen<SalePopup>().offer[0].shopItemButton);
    EXPECT_FALSE(isStoreOpen(tablet) || findScreen<SalePopup>() || oneTimeSale().isOnOffer());

    showPiggyBankPopup();
    wait(1);
    auto& box = openScreen<PiggyBankPopUp>();
    EXPECT_EQ(box.saved.text(), "31K");
    press(box.breakBtn);
    EXPECT_FALSE(isStoreOpen(tablet) || box.isBroken);
    EXPECT_EQ(box.saved.text(), "90K");
    press(box.closeBtn);

    homePopupQueue().ShowOverlayPopup(
        {HomePopupType::LockDeal, [](Object& scene) { return &scene.make<LockedDealsManager>(); }});
    wait(1);
    auto& deal = openScreen<LockedDealsManager>().cards[2];
    EXPECT_EQ(deal.price.text(), "$1.99");
    press(deal.dealBtn, 0);
    for (int frames = 0; findScreen<LockedDealsManager>() && frames < 20; ++frames, frame())
        EXPECT_FALSE(isStoreOpen(tablet) || deal.granted);
    EXPECT_FALSE(findScreen<LockedDealsManager>() || lockedDeals().isOnOffer());
    EXPECT_EQ(purse(), before);
}

TEST_F(TwoDevicesBuy, UsedOneTimeOfferIsNotShownOnNewDevices) {
    for (bool isHad : {false, true}) {
        auto& another = startOnAnother();
        {
            Game::In in(another);
            EXPECT_EQ(oneTimeSale().isOnOffer(), !isHad);
        }
        if (isHad) continue;
        buy(phone, "once_coins_90000");
        pay(phone);
    }
}

TEST_F(TwoDevicesBuy, PurchaseBeforeAKillIsCreditedAsShown) {
    auto coins = purse().first;
    buy(tablet, "once_coins_90000");
    tablet.connector().isOffline = true;
    pay(tablet);
    buy(phone, "once_coins_90000");
    pay(phone);
    EXPECT_EQ(purse().first, coins += 90000);
    for (int starts = 0; starts < 2; ++starts) {
        restart(tablet);
        signIn(tablet);
        wait(5);
        EXPECT_EQ(purse().first, coins + 90000);
    }
}

TEST_F(TwoDevicesBuy, StoreStaysClosedWithoutAnAnswerFromTheServer) {
    tablet.connector().isOffline = true;
    wait(3);
    EXPECT_EQ(buy(tablet, "coins_90000").last(), PurchaseResult::NotAvailable);
    tablet.connector().isOffline = false;
    wait(10);
    auto away = std::move(server); // the connection is open, but the server doesn't answer
    auto how = buy(tablet, "coins_90000"), again = buy(tablet, "coins_90000");
    EXPECT_EQ(again.last(), PurchaseResult::NotAvailable);
    wait(10);
    EXPECT_EQ(how.last(), PurchaseResult::NotAvailable);
    server = std::move(away);
    wait(10);
    EXPECT_FALSE(isStoreOpen(tablet)) << "a late answer doesn't open the store";
    buy(tablet, "coins_90000");
    EXPECT_TRUE(isStoreOpen(tablet));
}

TEST_F(TwoDevicesBuy, ChangedPackIsShownBeforeItIsSold) {
    auto coins = purse().first;
    buy(phone, "coins_90000", {{"coins", 90000}});
    data->shop->products["coins_90000"].goods["coins"] = 80000;
    pay(phone);
    EXPECT_EQ(purse().first, coins + 90000) << "the player gets the amount that was shown";

    EXPECT_EQ(buy(phone, "coins_90000", {{"coins", 90000}}).last(), PurchaseResult::NotAvailable);
    Game::In in(phone);
    auto& packs = purchases().catalogue(ShopPanel::Coins)->extra_params.shopDetail;
    EXPECT_EQ(packs[1].quantity, 80000);
    buy(phone, "coins_90000", {{"coins", packs[1].quantity}});
    EXPECT_TRUE(isStoreOpen(phone));
}

} // namespace
