#include "StandIn.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "records/MultiplayerStats_Node.h"
#include "server/KilledGame.h"
#include "server/numbers/ShopData.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"
#include "shell/toasts/ToastManager.h"
#include "store/purchases/PurchaseManager.h"
#include "store/purchases/TestStorePage.h"

#include <fstream>
#include <set>

namespace {

struct PurchasesTest : World {
    static constexpr const char *Pack = "coins_90000", *OtherPack = "coins_25000";

    static TestStorePage* page() {
        for (auto* screen : app().screens())
            if (auto* found = dynamic_cast<TestStorePage*>(screen)) return found;
        return nullptr;
    }
    void press(Button TestStorePage::*button) {
        wait(0.5);
        ASSERT_TRUE(page());
        EXPECT_TRUE((page()->*button).press());
    }
    Replies<PurchaseResult> buy(const std::string& product = Pack) {
        Replies<PurchaseResult> how;
        purchases().Buy(product, {}, how);
        return how;
    }
    int64_t coins(Game& game) { return serverValue("default/Y/" + game.uid() + "/m/c").get<int64_t>(); }
    static std::string textOf(const std::filesystem::path& file) {
        std::ifstream text(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(text), {}};
    }
};

TEST_F(PurchasesTest, PackIsCreditedOnlyIfPaid) {
    auto& game = guest(true);
    Game::In in(game);
    auto& packs = purchases().catalogue(ShopPanel::Coins)->extra_params.shopDetail;
    ASSERT_EQ(packs.size(), 5u);
    EXPECT_EQ(packs[1].skuId, Pack);
    EXPECT_EQ(packs[1].quantity, 90000);
    EXPECT_EQ(purchases().getPrice(Pack), "$2.99");

    const struct {
        Button TestStorePage::*button;
        PurchaseResult how;
        int64_t gained;
    } cases[] = {
        {&TestStorePage::cancelBtn, PurchaseResult::NotPaid, 0},
        {&TestStorePage::failBtn, PurchaseResult::NotPaid, 0},
        {&TestStorePage::buyBtn, PurchaseResult::Credited, 90000},
        {&TestStorePage::buyBtn, PurchaseResult::Credited, 90000},
    };
    for (auto& [button, outcome, gained] : cases) {
        auto before = coins(game);
        auto how = buy();
        wait(0.5);
        ASSERT_TRUE(page());
        EXPECT_EQ(page()->priceTxt.text(), "$2.99");
        double stands = app().time();
        auto second = buy();
        wait(1);
        EXPECT_EQ(second.last(), PurchaseResult::NotAvailable) << "one payment at a time";
        EXPECT_EQ(app().time(), stands);
        press(button);
        wait(4);
        ASSERT_EQ(how.count(), 1u);
        EXPECT_EQ(how.last(), outcome);
        EXPECT_EQ(coins(game) - before, gained);
        EXPECT_GT(app().time(), stands);
    }
    EXPECT_EQ(textOf(game.folder + "/test-store.json"), "[]");
}

TEST_F(PurchasesTest, OnlyTheLastPurchaseHasAToast) {
    auto& game = guest(true);
    Game::In in(game);
    auto told = [] {
        std::vector<std::string> all;
        for (auto* screen : app().screens())
            if (auto* toast = dynamic_cast<Toast*>(screen)) all.push_back(toast->text.term());
        return all;
    };
    buy();
    press(&TestStorePage::cancelBtn);
    wait(1);
    EXPECT_THAT(told(), testing::ElementsAre("Unable_to_complete_purchase_try_again_later"));
    buy(OtherPack);
    press(&TestStorePage::buyBtn);
    wait(1);
    EXPECT_THAT(told(), testing::ElementsAre("Purchase_Successfully"));
    buy();
    press(&TestStorePage::buyBtn);
    find<Toasts>()->ShowToast("TRY_AGAIN");
    wait(4);
    EXPECT_THAT(told(), testing::ElementsAre("Purchase_Successfully")) << "other toasts wait";
}

TEST_F(PurchasesTest, StoreIsClosedIfPurchasesCannotBeCredited) {
    data->testStoreKey.clear();
    auto& game = guest();
    Game::In in(game);
    EXPECT_FALSE(purchases().IsInitialized());
    EXPECT_EQ(purchases().getPrice(Pack), "");
    auto how = buy();
    wait(1);
    EXPECT_EQ(how.last(), PurchaseResult::NotAvailable);
    EXPECT_FALSE(page());
}

TEST_F(PurchasesTest, OfflinePurchaseIsCreditedAfterAReconnect) {
    struct Said : Object, Toasts {
        Said() { standIn<Toasts>(*this); }
        void ShowToast(const std::string& term, Text::Parameters, double) override { last = term; }
        std::string last;
    };
    auto& game = guest(true);
    Game::In in(game);
    auto& said = app().make<Said>().last;
    StoreReceipt receipt;
    find<DeviceStore>()->onPaid.connect(&cloud(), [&](auto& paid) { receipt = paid; });
    auto how = buy();
    wait(0.5);
    game.connector().isOffline = true;
    press(&TestStorePage::buyBtn);
    wait(15);
    EXPECT_EQ(how.last(), PurchaseResult::NotCredited);
    EXPECT_EQ(said, "purchase_is_kept");

    auto again = buy();
    wait(0.5);
    EXPECT_FALSE(page()) << "the player has already paid";
    wait(15);
    EXPECT_EQ(again.last(), PurchaseResult::NotCredited);
    EXPECT_EQ(coins(game), 25000);

    game.connector().isOffline = false;
    wait(10);
    EXPECT_EQ(coins(game), 25000 + 90000);
    EXPECT_EQ(said, "Purchase_Successfully");
    EXPECT_EQ(textOf(game.folder + "/test-store.json"), "[]");

    said.clear();
    find<DeviceStore>()->onPaid(receipt); // reported again, when another player may use the device
    wait(1);
    EXPECT_EQ(said, "");
}

TEST_F(PurchasesTest, DamagedLedgerIsKeptAndClosesTheStore) {
    auto& game = device(true);
    std::filesystem::create_directories(game.folder);
    auto ledger = game.folder + "/test-store.json";
    std::ofstream(ledger) << R"([{"skuId":"coins_90000","ord)";
    restart(game);
    signIn(game);
    Game::In in(game);
    EXPECT_FALSE(purchases().IsInitialized());
    buy();
    wait(1);
    EXPECT_FALSE(page());
    EXPECT_EQ(textOf(ledger), R"([{"skuId":"coins_90000","ord)");
}

TEST_F(PurchasesTest, CataloguesAreStoredAndSurviveFailures) {
    auto& game = guest(true);
    auto packs = [](ShopPanel panel) {
        std::string all;
        for (auto& pack : purchases().catalogue(panel)->extra_params.shopDetail) all += pack.skuId + " ";
        return all;
    };
    data->shop->catalogues.erase("219");
    data->shop->catalogues["218"].cards = {};
    data->shop->catalogues["267"].cards = {{"booster_7", 318}};
    restart(game);
    signIn(game);
    for (bool isOffline : {false, true}) {
        if (isOffline) {
            restart(game);
            waitWithoutServer(15);
        }
        Game::In in(game);
        EXPECT_EQ(packs(ShopPanel::Gems), "gems_60 gems_150 gems_1000 gems_3000 ");
        EXPECT_EQ(packs(ShopPanel::Coins), "") << "an empty catalogue is valid";
        EXPECT_EQ(packs(ShopPanel::Boosters), "booster_7 ");
        EXPECT_EQ(purchases().catalogue(ShopPanel::FriendSlots)->extra_params.shopDetail[0].quantity1, 30);
    }
}

TEST_F(PurchasesTest, SaleHasItsOwnCatalogue) {
    auto& game = guest();
    Game::In in(game);
    Replies<std::string> sale, none, offline;
    purchases().getShopData(301, sale);
    purchases().getShopData(1, none);
    wait(1);
    auto offer = readRecordText<ResponseOb>(sale.last());
    ASSERT_TRUE(offer) << sale.last();
    EXPECT_EQ(offer->errorCode, 0);
    EXPECT_EQ(offer->extra_params.hours, 24);
    EXPECT_EQ(purchases().getPrice(offer->extra_params.shopDetail.at(0).skuId), "");
    purchases().addProduct(offer->extra_params.shopDetail[0].skuId);
    wait(1);
    EXPECT_EQ(purchases().getPrice(offer->extra_params.shopDetail[0].skuId), "$4.99");
    EXPECT_NE(readRecordText<ResponseOb>(none.last())->errorCode, 0);
    purchases().getShopData(301, offline);
    waitWithoutServer(11);
    EXPECT_EQ(offline.last(), "");
}

TEST_F(PurchasesTest, BuiltInServerAcceptsReceiptsOfTheTestStore) {
    for (int64_t had : {25000, 25000 + 90000}) {
        App own({.data = scratch.path / "own", .assets = "assets", .log = [](auto) {}});
        installGame(own);
        installServer(own, "server/data", true);
        App::Enter in(own);
        auto play = [&](int frames) {
            while (frames-- > 0) own.tick(Frame, utc += int64_t(Frame * 1000));
        };
        accountSession().resumeSignIn();
        play(40);
        auto& coins = onlineStats().totalCoins;
        EXPECT_EQ(coins, had);
        buy();
        play(10);
        ASSERT_TRUE(page());
        page()->buyBtn.press();
        play(20);
        EXPECT_EQ(coins, had + 90000);
    }
}

// --- Killed games

/// Fixture with a player who buys all the time, while the app is killed at random moments.
struct KilledPurchases : KilledGame {
    static constexpr auto Pack = PurchasesTest::Pack, OtherPack = PurchasesTest::OtherPack;
    const std::string seen = scratch.path / "seen";
    int killedOpen = 0;

    void installed() override {
        // Stores each receipt in the file `seen`. The test later checks that all these purchases were
        // credited.
        find<DeviceStore>()->onPaid.connect(&cloud(), [this](auto& receipt) {
            std::ofstream(seen, std::ios::app) << receipt.product + " " + receipt.orderId + "\n"
                                               << std::flush;
        });
    }
    void play(Random& random) override {
        if (random.uniform() < 0.3) purchases().Buy(random.uniform() < 0.5 ? Pack : OtherPack, {});
        if (auto* store = PurchasesTest::page()) store->buyBtn.press();
    }
    /// Adds the killed app's unfinished purchases to `seen`, because these must be credited, too.
    void buried() override {
        auto text = PurchasesTest::textOf(folder + "/test-store.json");
        if (text.empty()) return;
        auto open = readRecordText<std::vector<StoreReceipt>>(text);
        ASSERT_TRUE(open) << text;
        killedOpen += !open->empty();
        std::ofstream notes(seen, std::ios::app);
        for (auto& receipt : *open) notes << receipt.product + " " + receipt.orderId + "\n";
    }
};

TEST_F(KilledPurchases, PurchasesAreCreditedExactlyOnce) {
    int kills = liveAndDie();
    int64_t owed = 25000, orders = 0;
    std::ifstream notes(seen);
    std::set<std::string> counted;
    for (std::string product, order; notes >> product >> order;) {
        if (!counted.insert(order).second) continue;
        ++orders;
        owed += product == Pack ? 90000 : 25000;
        EXPECT_FALSE(serverValue("system/orders/" + order).is_null()) << "lost: " << order;
    }
    std::cout << kills << " kills, " << orders << " purchases; one was open at " << killedOpen
              << " of them\n";
    EXPECT_GT(orders, kills / 4);
    EXPECT_EQ(serverValue("default/Y/" + game->uid() + "/m/c"), owed);
    EXPECT_EQ(PurchasesTest::textOf(folder + "/test-store.json"), "[]");
}

} // namespace
