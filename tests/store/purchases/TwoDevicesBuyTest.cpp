#include "home/HomeWorld.h"
#include "rewards/deals/LockedDeals.h"
#include "rewards/deals/LockedDealsManager.h"
#include "rewards/piggy/PiggyBankPopUp.h"
#include "rewards/spins/DailySpinManager.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ShopData.h"
#include "shared/services/HomeSales.h"
#include "store/assets/AssetsManager.h"
#include "store/purchases/PurchaseManager.h"
#include "store/purchases/TestStorePage.h"
#include "store/sales/OneTimeSaleManager.h"
#include "store/sales/SalePopup.h"

namespace {

/// Fixture with a phone and a tablet that use the same account. Both show three offers that can be used only
/// once: the one-time offer, the last of three deals, and a money box.
struct TwoDevicesBuy : HomeWorld {
    static constexpr auto OneTimeOffer = "once_coins_90000", LastDeal = "deal_3", FirstMoneyBox = "piggy_1",
                          Pack = "coins_90000"; ///< can be bought again and again
    static constexpr int64_t CoinsInPack = 90000, CoinsInMoneyBox = 31000;

    Game &phone = signedInPlayer(Asha, StoresData), &tablet = startOnNewDevice();
    std::string uid = phone.uid();

    TwoDevicesBuy() {
        setServerValue(
            "system/rewards/" + uid + "/piggy",
            recordJson(PiggyBanksData{.currentBank = 1,
                                      .bank1 = PiggyBank{.coins = CoinsInMoneyBox, .capacity = 50000},
                                      .bank2 = PiggyBank{.capacity = 200000}}));
        auto deals = data->rewards->deals;
        enum { Locked, Open, Claimed };
        deals[0].state = deals[1].state = Claimed;
        deals[2].state = Open;
        setServerValue("system/rewards/" + uid + "/deals",
                       recordJson(ConfigsData{
                           .currentDeal = 3, .deal1 = deals[0], .deal2 = deals[1], .deal3 = deals[2]}));
        for (auto* device : {&phone, &tablet}) {
            Game::In in(*device);
            markDailyPopupsSeen();
            piggyBanks().GetPiggyBankData();
            lockedDeals().GetLockedDealsData();
            openHome(3);
        }
    }
    /// Signs in to Asha's account on a further device, and opens the home screen.
    Game& startOnNewDevice() {
        auto& newDevice = device(StoresData);
        Game::In in(newDevice);
        wait(0.5);
        logIn(Asha);
        EXPECT_EQ(newDevice.uid(), phone.uid());
        markDailyPopupsSeen();
        openHome(3);
        return newDevice;
    }

    using Amounts = TextMap<int64_t>;
    /// Requests a purchase. If the server can still sell what the player sees, this opens the payment page.
    Replies<PurchaseResult> openPaymentPage(Game& device, const std::string& product,
                                            const Amounts& shownToPlayer = {}) {
        Game::In in(device);
        Replies<PurchaseResult> result;
        purchases().Buy(product, shownToPlayer, result);
        wait(0.5);
        return result;
    }
    bool isPaymentPageOpen(Game& device) {
        Game::In in(device);
        return findScreen<TestStorePage>();
    }
    void pay(Game& device) {
        Game::In in(device);
        press(openScreen<TestStorePage>().buyBtn);
    }
    void buy(Game& device, const std::string& product) {
        openPaymentPage(device, product);
        pay(device);
    }
    int64_t coins() { return coinsOnServer(uid); }
    int64_t gems() { return gemsOnServer(uid); }
};

// Each offer can be used only once. But if both payment pages are already open, the player pays twice, and
// must get twice what these pages have shown.
TEST_F(TwoDevicesBuy, SimultaneousPurchasesAreBothCredited) {
    const struct {
        std::string product;
        int64_t coins, gems;
        Amounts shownToPlayer;
    } cases[] = {
        {OneTimeOffer, 90000, 0, {{"coins", 90000}}},
        {LastDeal, 100000, 60, {{"coins", 100000}, {"gems", 60}, {"booster", 3}}},
        {FirstMoneyBox, CoinsInMoneyBox, 0, {{"coins", CoinsInMoneyBox}}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.product);
        for (auto* device : {&phone, &tablet}) openPaymentPage(*device, c.product, c.shownToPlayer);
        for (auto* device : {&phone, &tablet}) {
            auto coinsBefore = coins(), gemsBefore = gems();
            pay(*device);
            EXPECT_EQ(coins() - coinsBefore, c.coins);
            EXPECT_EQ(gems() - gemsBefore, c.gems);
        }
        for (auto* device : {&phone, &tablet}) {
            auto result = openPaymentPage(*device, c.product, c.shownToPlayer);
            EXPECT_EQ(result.last(), PurchaseResult::NotAvailable);
            EXPECT_FALSE(isPaymentPageOpen(*device));
        }
    }
}

// The tablet learns of the phone's purchases only when the player presses the button for the same offer.
TEST_F(TwoDevicesBuy, UsedOffersCloseOnTheOtherDevice) {
    Game::In in(tablet);
    auto buyOnPhone = [this](const std::string& product) {
        tablet.network.isStalled = true;
        buy(phone, product);
        tablet.network.isStalled = false;
        return std::pair{coins(), gems()};
    };
    find<HomeSales>()->OnBtnClick_OneTimeSale();
    wait(1);
    auto balances = buyOnPhone(OneTimeOffer);
    press(openScreen<SalePopup>().offer[0].shopItemButton);
    EXPECT_FALSE(isPaymentPageOpen(tablet) || findScreen<SalePopup>() || oneTimeSale().isOnOffer());
    EXPECT_EQ(std::pair(coins(), gems()), balances);

    showPiggyBankPopup();
    wait(1);
    balances = buyOnPhone(FirstMoneyBox);
    auto& moneyBox = openScreen<PiggyBankPopUp>();
    EXPECT_EQ(moneyBox.saved.text(), "31K");
    press(moneyBox.breakBtn);
    EXPECT_FALSE(isPaymentPageOpen(tablet) || moneyBox.isBroken);
    EXPECT_EQ(moneyBox.saved.text(), "90K") << "the second money box, with its minimum";
    EXPECT_EQ(std::pair(coins(), gems()), balances);
    press(moneyBox.closeBtn);

    homePopupQueue().ShowOverlayPopup(
        {HomePopupType::LockDeal, [](Object& scene) { return &scene.make<LockedDealsManager>(); }});
    wait(1);
    balances = buyOnPhone(LastDeal);
    auto& deal = openScreen<LockedDealsManager>().cards[2];
    EXPECT_EQ(deal.price.text(), "$1.99");
    press(deal.dealBtn, 0);
    for (int frames = 0; findScreen<LockedDealsManager>() && frames < 20; ++frames, frame())
        EXPECT_FALSE(isPaymentPageOpen(tablet) || deal.granted);
    EXPECT_FALSE(findScreen<LockedDealsManager>() || lockedDeals().isOnOffer());
    EXPECT_EQ(std::pair(coins(), gems()), balances);
}

// Both devices are connected all the time, so the tablet must be notified.
TEST_F(TwoDevicesBuy, BoughtItemsLeaveTheSaleOnTheOtherDevice) {
    Game::In in(tablet);
    auto& icon = homeIcon("DirectAssetSaleBtn");
    ASSERT_TRUE(icon.shown());
    for (int id : assetsManager().directAssetSaleAssets()) {
        EXPECT_TRUE(icon.shown()) << "there are more items on sale";
        buy(phone, assetsManager().GetAssetByID(id)->skuid);
        wait(1);
        EXPECT_EQ(assetsManager().GetAssetByID(id)->status, AssetConfig::Bought);
    }
    EXPECT_FALSE(icon.shown());
}

// A purchase for money doesn't change the balances, by which devices notice most changes.
TEST_F(TwoDevicesBuy, BoughtSpinsAreOfferedOnTheOtherDevice) {
    Game::In in(tablet);
    int spinsBefore = dailySpins().dailySpinStats->bumperAvalibale;
    buy(phone, DailySpinManager::getBumperShop().skuid);
    EXPECT_GT(dailySpins().dailySpinStats->bumperAvalibale, spinsBefore);
}

TEST_F(TwoDevicesBuy, UsedOneTimeOfferIsNotShownOnNewDevices) {
    for (bool isUsed : {false, true}) {
        if (isUsed) buy(phone, OneTimeOffer);
        Game::In in(startOnNewDevice());
        EXPECT_EQ(oneTimeSale().isOnOffer(), !isUsed);
    }
}

TEST_F(TwoDevicesBuy, PurchaseBeforeAKillIsCreditedAsShown) {
    auto coinsBefore = coins();
    // The tablet's payment can't reach the server, and the phone uses the offer meanwhile.
    openPaymentPage(tablet, OneTimeOffer);
    tablet.connector().isOffline = true;
    pay(tablet);
    buy(phone, OneTimeOffer);
    EXPECT_EQ(coins(), coinsBefore + CoinsInPack);
    for (int starts = 0; starts < 2; ++starts) {
        restart(tablet);
        signIn(tablet);
        wait(5);
        EXPECT_EQ(coins(), coinsBefore + 2 * CoinsInPack) << "both payments are credited, and only once";
    }
}

TEST_F(TwoDevicesBuy, StoreStaysClosedWithoutAnAnswerFromTheServer) {
    tablet.connector().isOffline = true;
    wait(3);
    EXPECT_EQ(openPaymentPage(tablet, Pack).last(), PurchaseResult::NotAvailable);

    tablet.connector().isOffline = false;
    wait(10);
    auto stoppedServer = std::move(server); // the connection is open, but the server doesn't answer
    auto result = openPaymentPage(tablet, Pack), secondResult = openPaymentPage(tablet, Pack);
    EXPECT_EQ(secondResult.last(), PurchaseResult::NotAvailable) << "one purchase at a time";
    wait(10);
    EXPECT_EQ(result.last(), PurchaseResult::NotAvailable);
    server = std::move(stoppedServer);
    wait(10);
    EXPECT_FALSE(isPaymentPageOpen(tablet)) << "a late answer doesn't open the store";
    openPaymentPage(tablet, Pack);
    EXPECT_TRUE(isPaymentPageOpen(tablet));
}

TEST_F(TwoDevicesBuy, ChangedPackIsShownBeforeItIsSold) {
    const int64_t fewerCoins = 80000;
    auto coinsBefore = coins();
    openPaymentPage(phone, Pack, {{"coins", CoinsInPack}});
    data->shop->products[Pack].goods["coins"] = fewerCoins;
    pay(phone);
    EXPECT_EQ(coins(), coinsBefore + CoinsInPack) << "the player gets the amount that was shown";

    auto result = openPaymentPage(phone, Pack, {{"coins", CoinsInPack}});
    EXPECT_EQ(result.last(), PurchaseResult::NotAvailable);
    Game::In in(phone);
    auto& packs = purchases().catalogue(ShopPanel::Coins)->extra_params.shopDetail;
    EXPECT_EQ(packs[1].quantity, fewerCoins) << "the shop now shows the new amount";
    openPaymentPage(phone, Pack, {{"coins", fewerCoins}});
    EXPECT_TRUE(isPaymentPageOpen(phone));
}

} // namespace
