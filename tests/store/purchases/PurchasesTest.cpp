#include "OpenScreen.h"
#include "RecordedToasts.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "records/MultiplayerStats_Node.h"
#include "server/KilledGame.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/ShopData.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"
#include "shell/toasts/ToastManager.h"
#include "store/purchases/PurchaseManager.h"
#include "store/purchases/TestStorePage.h"

#include <fstream>
#include <set>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Fixture for purchases in the test store, which shows a page on which the player pays or cancels.
struct PurchasesTest : World {
    static constexpr const char *Pack = "coins_90000", *OtherPack = "coins_25000";
    static constexpr int64_t CoinsInPack = 90000, CoinsInOtherPack = 25000;
    const int64_t coinsAtStart = data->account->coins;

    /// Returns the open payment page; null if there is none.
    static TestStorePage* paymentPage() { return findScreen<TestStorePage>(); }
    /// Waits for the payment page, and presses one of its buttons.
    void press(Button TestStorePage::*button) {
        wait(0.5);
        ASSERT_TRUE(paymentPage());
        EXPECT_TRUE((paymentPage()->*button).press());
    }
    /// Requests a purchase. This opens the payment page.
    Replies<PurchaseResult> buy(const std::string& product = Pack) {
        Replies<PurchaseResult> result;
        purchases().Buy(product, {}, result);
        return result;
    }

    /// The file in which the test store keeps the payments that haven't been credited yet, as a JSON array.
    static std::string paymentsFile(const std::string& folder) { return folder + "/test-store.json"; }
    static std::string textOf(const std::filesystem::path& file) {
        std::ifstream text(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(text), {}};
    }
    static constexpr auto NoPayments = "[]";
};

TEST_F(PurchasesTest, PackIsCreditedOnlyIfPaid) {
    auto& game = guest(StoresData);
    Game::In in(game);
    auto& packs = purchases().catalogue(ShopPanel::Coins)->extra_params.shopDetail;
    ASSERT_EQ(packs.size(), 5u);
    EXPECT_EQ(packs[1].skuId, Pack);
    EXPECT_EQ(packs[1].quantity, CoinsInPack);
    EXPECT_EQ(purchases().getPrice(Pack), "$2.99");

    const struct {
        Button TestStorePage::*button;
        PurchaseResult result;
        int64_t gainedCoins;
    } cases[] = {
        {&TestStorePage::cancelBtn, PurchaseResult::NotPaid, 0},
        {&TestStorePage::failBtn, PurchaseResult::NotPaid, 0},
        {&TestStorePage::buyBtn, PurchaseResult::Credited, CoinsInPack},
        {&TestStorePage::buyBtn, PurchaseResult::Credited, CoinsInPack}, // the same pack again
    };
    for (auto& c : cases) {
        auto coinsBefore = coinsOnServer(game);
        auto result = buy();
        wait(0.5);
        ASSERT_TRUE(paymentPage());
        EXPECT_EQ(paymentPage()->priceTxt.text(), "$2.99");
        double timeOfPageOpening = app().time();
        auto secondResult = buy();
        wait(1);
        EXPECT_EQ(secondResult.last(), PurchaseResult::NotAvailable) << "one payment at a time";
        EXPECT_EQ(app().time(), timeOfPageOpening) << "the game is paused while the page is open";

        press(c.button);
        wait(4);
        ASSERT_EQ(result.count(), 1u);
        EXPECT_EQ(result.last(), c.result);
        EXPECT_EQ(coinsOnServer(game) - coinsBefore, c.gainedCoins);
        EXPECT_GT(app().time(), timeOfPageOpening);
    }
    EXPECT_EQ(textOf(paymentsFile(game.folder)), NoPayments);
}

TEST_F(PurchasesTest, OnlyTheLastPurchaseHasAToast) {
    auto& game = guest(StoresData);
    Game::In in(game);
    auto visibleToasts = [] {
        std::vector<std::string> textKeys;
        for (auto* screen : app().screens())
            if (auto* toast = dynamic_cast<Toast*>(screen)) textKeys.push_back(toast->text.term());
        return textKeys;
    };
    buy();
    press(&TestStorePage::cancelBtn);
    wait(1);
    EXPECT_THAT(visibleToasts(), ElementsAre("Unable_to_complete_purchase_try_again_later"));
    buy(OtherPack);
    press(&TestStorePage::buyBtn);
    wait(1);
    EXPECT_THAT(visibleToasts(), ElementsAre("Purchase_Successfully"));

    buy();
    press(&TestStorePage::buyBtn);
    find<Toasts>()->ShowToast("TRY_AGAIN");
    wait(4);
    EXPECT_THAT(visibleToasts(), ElementsAre("Purchase_Successfully")) << "other toasts wait";
}

TEST_F(PurchasesTest, StoreIsClosedIfPurchasesCannotBeCredited) {
    data->testStoreKey.clear(); // the server can't verify receipts without this key
    auto& game = guest();
    Game::In in(game);
    EXPECT_FALSE(purchases().IsInitialized());
    EXPECT_EQ(purchases().getPrice(Pack), "");
    auto result = buy();
    wait(1);
    EXPECT_EQ(result.last(), PurchaseResult::NotAvailable);
    EXPECT_FALSE(paymentPage());
}

TEST_F(PurchasesTest, OfflinePurchaseIsCreditedAfterAReconnect) {
    auto& game = guest(StoresData);
    Game::In in(game);
    auto& toasts = app().make<RecordedToasts>().all;
    StoreReceipt receipt;
    find<DeviceStore>()->onPaid.connect(&cloud(), [&](auto& paid) { receipt = paid; });

    // The player pays, but the app can't reach the server.
    auto result = buy();
    wait(0.5);
    game.connector().isOffline = true;
    press(&TestStorePage::buyBtn);
    wait(15);
    EXPECT_EQ(result.last(), PurchaseResult::NotCredited);
    EXPECT_THAT(toasts, ElementsAre("purchase_is_kept"));
    auto secondResult = buy();
    wait(0.5);
    EXPECT_FALSE(paymentPage()) << "the player has already paid";
    wait(15);
    EXPECT_EQ(secondResult.last(), PurchaseResult::NotCredited);
    EXPECT_EQ(coinsOnServer(game), coinsAtStart);

    game.connector().isOffline = false;
    wait(10);
    EXPECT_EQ(coinsOnServer(game), coinsAtStart + CoinsInPack);
    EXPECT_EQ(toasts.back(), "Purchase_Successfully");
    EXPECT_EQ(textOf(paymentsFile(game.folder)), NoPayments);

    toasts.clear();
    find<DeviceStore>()->onPaid(receipt); // reported again, when another player may use the device
    wait(1);
    EXPECT_THAT(toasts, IsEmpty());
}

TEST_F(PurchasesTest, DamagedPaymentsFileIsKeptAndClosesTheStore) {
    const std::string damaged = R"([{"skuId":"coins_90000","ord)";
    auto& game = device(StoresData);
    std::filesystem::create_directories(game.folder);
    std::ofstream(paymentsFile(game.folder)) << damaged;
    restart(game);
    signIn(game);
    Game::In in(game);
    EXPECT_FALSE(purchases().IsInitialized());
    buy();
    wait(1);
    EXPECT_FALSE(paymentPage()) << "a new payment would overwrite the file";
    EXPECT_EQ(textOf(paymentsFile(game.folder)), damaged);
}

// The app has built-in catalogues, which the server can replace. Each catalogue has a number.
TEST_F(PurchasesTest, CataloguesAreStoredAndSurviveFailures) {
    const auto coinCatalogue = "218", gemCatalogue = "219", boosterCatalogue = "267";
    auto& game = guest(StoresData);
    auto packs = [](ShopPanel panel) {
        std::vector<std::string> products;
        for (auto& pack : purchases().catalogue(panel)->extra_params.shopDetail)
            products.push_back(pack.skuId);
        return products;
    };
    data->shop->catalogues.erase(gemCatalogue);
    data->shop->catalogues[coinCatalogue].cards = {};
    data->shop->catalogues[boosterCatalogue].cards = {{"booster_7", 318}};
    restart(game);
    signIn(game);
    for (bool isOffline : {false, true}) {
        if (isOffline) {
            restart(game);
            waitWithoutServer(15);
        }
        Game::In in(game);
        EXPECT_THAT(packs(ShopPanel::Gems), ElementsAre("gems_60", "gems_150", "gems_1000", "gems_3000"))
            << "the server has no such catalogue, so the app keeps the old one";
        EXPECT_THAT(packs(ShopPanel::Coins), IsEmpty()) << "an empty catalogue is valid";
        EXPECT_THAT(packs(ShopPanel::Boosters), ElementsAre("booster_7"));
        EXPECT_EQ(purchases().catalogue(ShopPanel::FriendSlots)->extra_params.shopDetail[0].quantity1, 30)
            << "places for recent players, as in the built-in catalogue";
    }
}

TEST_F(PurchasesTest, SaleHasItsOwnCatalogue) {
    const int sale = 301, unknownSale = 1;
    auto& game = guest();
    Game::In in(game);
    Replies<std::string> reply, replyForUnknown, replyWhileOffline;
    purchases().getShopData(sale, reply);
    purchases().getShopData(unknownSale, replyForUnknown);
    wait(1);
    auto catalogue = readRecordText<ResponseOb>(reply.last());
    ASSERT_TRUE(catalogue) << reply.last();
    EXPECT_EQ(catalogue->errorCode, 0);
    EXPECT_EQ(catalogue->extra_params.hours, 24);
    EXPECT_NE(readRecordText<ResponseOb>(replyForUnknown.last())->errorCode, 0);

    auto product = catalogue->extra_params.shopDetail.at(0).skuId;
    EXPECT_EQ(purchases().getPrice(product), "") << "the app hasn't asked the app store for this price";
    purchases().addProduct(product);
    wait(1);
    EXPECT_EQ(purchases().getPrice(product), "$4.99");

    purchases().getShopData(sale, replyWhileOffline);
    waitWithoutServer(11); // the app waits for ten seconds
    EXPECT_EQ(replyWhileOffline.last(), "");
}

// This app uses a server inside the app, instead of the test's server.
TEST_F(PurchasesTest, BuiltInServerAcceptsReceiptsOfTheTestStore) {
    // At the second start, the player still has the coins that they bought after the first.
    for (int64_t coinsBefore : {coinsAtStart, coinsAtStart + CoinsInPack}) {
        App own({.data = scratch.path / "own", .assets = "assets", .log = [](auto) {}});
        installGame(own);
        installServer(own, "server/data");
        App::Enter in(own);
        auto runFrames = [&](int frames) {
            while (frames-- > 0) own.tick(Frame, utc += int64_t(Frame * 1000));
        };
        accountSession().resumeSignIn();
        runFrames(40);
        EXPECT_EQ(onlineStats().totalCoins, coinsBefore);
        buy();
        runFrames(10);
        ASSERT_TRUE(paymentPage());
        paymentPage()->buyBtn.press();
        runFrames(20);
        EXPECT_EQ(onlineStats().totalCoins, coinsBefore + CoinsInPack);
    }
}

// --- Killed games

/// Fixture with a player who buys all the time, while the app is killed at random moments.
struct KilledPurchases : KilledGame {
    /// A file that all killed processes write. Each line has the product and the order id of a payment.
    const std::string allPayments = scratch.path / "payments";
    int killsWithOpenPayment = 0;

    static std::string lineFor(const StoreReceipt& receipt) {
        return receipt.product + " " + receipt.orderId + "\n";
    }
    void beforeSignIn() override {
        find<DeviceStore>()->onPaid.connect(&cloud(), [this](auto& receipt) {
            std::ofstream(allPayments, std::ios::app) << lineFor(receipt) << std::flush;
        });
    }
    void play(Random& random) override {
        if (random.uniform() < 0.3)
            purchases().Buy(random.uniform() < 0.5 ? PurchasesTest::Pack : PurchasesTest::OtherPack, {});
        if (auto* page = PurchasesTest::paymentPage()) page->buyBtn.press();
    }
    /// Adds the payments that the killed app hadn't finished, because they must be credited, too.
    void afterKill() override {
        auto text = PurchasesTest::textOf(PurchasesTest::paymentsFile(folder));
        if (text.empty()) return;
        auto unfinished = readRecordText<std::vector<StoreReceipt>>(text);
        ASSERT_TRUE(unfinished) << text;
        killsWithOpenPayment += !unfinished->empty();
        std::ofstream payments(allPayments, std::ios::app);
        for (auto& receipt : *unfinished) payments << lineFor(receipt);
    }
};

// The player buys packs while the app is killed again and again. `allPayments` lists what they have paid.
TEST_F(KilledPurchases, PurchasesAreCreditedExactlyOnce) {
    int kills = playAndKill();
    int64_t expectedCoins = data->account->coins;
    std::ifstream payments(allPayments);
    std::set<std::string> orders;
    for (std::string product, order; payments >> product >> order;) {
        bool isRepeated = !orders.insert(order).second;
        if (isRepeated) continue;
        expectedCoins +=
            product == PurchasesTest::Pack ? PurchasesTest::CoinsInPack : PurchasesTest::CoinsInOtherPack;
        EXPECT_FALSE(serverValue("system/orders/" + order).is_null()) << "lost: " << order;
    }
    std::cout << kills << " kills, " << orders.size() << " purchases; one was open at "
              << killsWithOpenPayment << " of them\n";
    EXPECT_GT(int(orders.size()), kills / 4) << "too few purchases to prove anything";
    EXPECT_EQ(coinsOnServer(game->uid()), expectedCoins);
    EXPECT_EQ(PurchasesTest::textOf(PurchasesTest::paymentsFile(folder)), PurchasesTest::NoPayments);
}

} // namespace
