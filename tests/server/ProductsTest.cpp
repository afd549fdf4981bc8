#include "records/LockedDealsData.h"
#include "records/PiggyBankResponseData.h"
#include "records/PurchaseableItems.h"
#include "records/StoreReceipt.h"
#include "server/Players.h"
#include "server/account/OwnedAssets.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ShopData.h"
#include "server/records/Function.h"
#include "time/Spans.h"

Function isSoldAsShown, InAppPurchaseHandler;

namespace {

/// Fixture with a player who buys products. The name of a product says what it gives, such as "coins_90000".
struct ProductsTest : Players {
    /// The server's answers to a receipt.
    static constexpr int Credited = 200, AlreadyCredited = 201;

    Player buyer = newPlayer();

    static StoreReceipt receiptSignedBy(const std::string& key, const std::string& product,
                                        const std::string& order) {
        StoreReceipt receipt{product, order};
        receipt.signature = TestStoreKey::sign(key, receipt);
        return receipt;
    }
    StoreReceipt receiptFor(const std::string& product, const std::string& order) {
        return receiptSignedBy(data->testStoreKey, product, order);
    }
    Json sendReceipt(Player& player, const StoreReceipt& receipt) {
        return call(player, "InAppPurchaseHandler", recordJson(receipt));
    }

    struct Goods {
        int64_t coins = 0, gems = 0;
        bool operator==(const Goods&) const = default;
        friend std::ostream& operator<<(std::ostream& out, const Goods& goods) {
            return out << goods.coins << " coins and " << goods.gems << " gems";
        }
    };

    /// Returns the buyer's boosters, and how many more friends and recent players their lists can have.
    PurchaseableItems extras() { return read<PurchaseableItems>("default/Y/" + buyer.uid + "/P"); }
    int64_t boosterEnd() { return extras().boosters.value().activeUntil; }

    PiggyBanksData piggyBanks() { return read<PiggyBanksData>("system/rewards/" + buyer.uid + "/piggy"); }
    /// Puts coins into the first piggy bank. The second is empty.
    void fillPiggyBank(int coins) {
        setServerValue("system/rewards/" + buyer.uid + "/piggy",
                       recordJson(PiggyBanksData{.currentBank = 1,
                                                 .bank1 = PiggyBank{.coins = coins, .capacity = 50000},
                                                 .bank2 = PiggyBank{.capacity = 200000}}));
    }
};

// A catalogue lists the packs of a shop or a sale, with the smaller packs of a kind first. Sales must be
// clearly better than the shops.
TEST_F(ProductsTest, BiggerPacksAndSalesGiveMoreForTheMoney) {
    struct Pack {
        int64_t amount;
        double amountPerCent;
    };
    auto centsFor = [&](const std::string& product) {
        auto& price = data->shop->products.find(product)->price;
        EXPECT_TRUE(price.starts_with("$")) << product;
        return std::stod(price.substr(1)) * 100;
    };
    std::map<std::string, double> bestInShops; ///< the highest amount per cent, by kind of goods
    for (auto& [id, catalogue] : data->shop->catalogues) {
        constexpr const char* OneTimeOffer = "310"; // doesn't count as a shop
        bool isSale = catalogue.hours > 0, isShop = !isSale && id != OneTimeOffer;
        std::map<std::string, Pack> packsBefore; ///< the last pack of this catalogue, by kind of goods
        for (auto& [product, card] : catalogue.cards) {
            auto& goods = data->shop->products.find(product)->goods;
            if (goods.size() > 1) continue;
            auto& [kind, amount] = *goods.begin();
            Pack pack{amount, double(amount) / centsFor(product)};
            if (isSale) {
                EXPECT_GT(pack.amountPerCent, 1.5 * bestInShops[kind]) << product;
            }
            if (auto before = packsBefore.find(kind); before != packsBefore.end()) {
                EXPECT_GT(pack.amount, before->second.amount) << product;
                EXPECT_GT(pack.amountPerCent, before->second.amountPerCent) << product;
            }
            packsBefore[kind] = pack;
            if (isShop) bestInShops[kind] = std::max(bestInShops[kind], pack.amountPerCent);
        }
    }
    EXPECT_EQ(bestInShops.size(), 6u)
        << "coins, gems, boosters, voice calls, and room for more friends and recent players";
}

TEST_F(ProductsTest, OnlySignedReceiptsCountAndEachOrderOnce) {
    auto other = newPlayer();
    auto valid = receiptFor("coins_90000", "order-1");
    auto withOtherProduct = valid, withOtherOrder = valid;
    withOtherProduct.product = "coins_2500000";
    withOtherOrder.orderId = "order-2";
    const std::pair<const char*, StoreReceipt> invalid[] = {
        {"the product was changed after signing", withOtherProduct},
        {"the order was changed after signing", withOtherOrder},
        {"no signature", {"coins_90000", "order-3"}},
        {"no such product", receiptFor("unknown", "order-4")},
        {"no order", receiptFor("coins_90000", "")},
        {"an order that can't be a key in the records", receiptFor("coins_90000", "a/b")},
        {"another key", receiptSignedBy("another key", "coins_90000", "order-5")},
        {"an empty key", receiptSignedBy("", "coins_90000", "order-6")},
    };
    for (auto& [why, receipt] : invalid) EXPECT_TRUE(sendReceipt(buyer, receipt).is_string()) << why;
    EXPECT_EQ(coins(buyer), StartCoins);

    EXPECT_EQ(sendReceipt(buyer, valid)["m"], Credited);
    EXPECT_EQ(sendReceipt(buyer, valid)["m"], AlreadyCredited);
    EXPECT_EQ(sendReceipt(other, valid)["m"], AlreadyCredited) << "another account sends the same receipt";
    EXPECT_EQ(coins(buyer), StartCoins + 90000);
    EXPECT_EQ(coins(other), StartCoins);

    data->testStoreKey.clear();
    EXPECT_TRUE(sendReceipt(buyer, receiptFor("coins_90000", "order-7")).is_string())
        << "a server without a key sells nothing";
}

TEST_F(ProductsTest, EachKindIsCredited) {
    int64_t timeOfPurchase = utc;
    auto daysLeft = [&](int64_t end) { return double(end - timeOfPurchase) / Span::Day; };
    for (auto* product : {"gems_60", "booster_3", "booster_1", "voice_7", "places_30_30", "buddies_4",
                          "bumper_spins_3", "bumper_shots_2", "theme_aiman"})
        EXPECT_EQ(sendReceipt(buyer, receiptFor(product, std::string("order-") + product))["m"], Credited)
            << product;

    EXPECT_EQ(gems(buyer), StartGems + 60);
    EXPECT_EQ(extras().friendSlots.value().extraBuddies, 30 + 4);
    EXPECT_EQ(extras().friendSlots.value().extraRecentPlayers, 30);
    EXPECT_EQ(extras().boosters.value().count, 1);
    EXPECT_NEAR(daysLeft(boosterEnd()), 3 + 1, 0.01) << "one booster after the other";
    auto voiceCallsEnd = serverValue("default/Y/" + buyer.uid + "/P/v").get<int64_t>();
    EXPECT_NEAR(daysLeft(voiceCallsEnd), 7, 0.01);
    auto bumperSpins = serverValue("economy/S/" + buyer.uid + "/b/ba");
    EXPECT_EQ(bumperSpins, 3);
    constexpr int Aiman = 86;
    server->change([&](Change& change) { EXPECT_TRUE(OwnedAssets::isOwned(change, buyer.uid, Aiman)); });

    utc += int64_t(4.1 * Span::Day);
    wait(1);
    EXPECT_EQ(extras().boosters.value().count, 0) << "games are notified of the end";
}

// Players save coins in two piggy banks, and buy a bank to get its coins. Of the three deals, the first is
// free, the second is given for videos, and the third costs money.
TEST_F(ProductsTest, DealAndPiggyBanksArePaidOnce) {
    auto coinsFor = [&](const std::string& product) { // buys it, and returns the coins that it gave
        auto before = coins(buyer);
        auto receipt = receiptFor(product, "order-" + product);
        EXPECT_EQ(sendReceipt(buyer, receipt)["m"], Credited) << product;
        EXPECT_EQ(sendReceipt(buyer, receipt)["m"], AlreadyCredited) << product;
        return coins(buyer) - before;
    };
    fillPiggyBank(27000);
    EXPECT_EQ(coinsFor("piggy_1"), 27000);
    EXPECT_EQ(piggyBanks().currentBank, 2);
    EXPECT_EQ(coinsFor("piggy_2"), 90000)
        << "the bank was empty, but gives no less than the shop for the same price";
    EXPECT_TRUE(piggyBanks().bank2->isBroken());

    auto& deals = data->rewards->deals;
    auto gemsBefore = gems(buyer);
    EXPECT_EQ(coinsFor("deal_3"), deals[2].coins);
    EXPECT_EQ(gems(buyer), gemsBefore + deals[2].gems);
    EXPECT_GT(boosterEnd(), utc);

    // The player has bought the third deal before claiming the first two. So the server must not offer the
    // third deal after the second.
    auto claim = [&](int deal) { // returns the number of the deal that is offered next
        auto reply = call(buyer, "LockedDealManagerFunc-onLockedDealClaimManager", {{"deal", deal}});
        return readRecord<LockedDealsData>(reply)->data->currentDeal;
    };
    EXPECT_EQ(claim(1), 2);
    for (int video = 1; video < deals[1].videosNeeded; ++video) claim(2);
    EXPECT_EQ(claim(2), 4) << "there are only three deals";
    constexpr int NoDealLeft = 201;
    EXPECT_EQ(call(buyer, "LockedDealManagerFunc-onLockedDealRequestManager", {})["m"], NoDealLeft);
}

// Some products can be bought only once. If a player has paid again nevertheless, for example on another
// device, they get an ordinary pack of the same price: 25,000 coins for $0.99, or 150 gems for $1.99.
TEST_F(ProductsTest, SecondPurchaseOfAOneTimeOfferIsAnOrdinaryPack) {
    auto buy = [&, orders = 0](const std::string& product) mutable {
        Goods before{coins(buyer), gems(buyer)};
        auto receipt = receiptFor(product, "again-" + std::to_string(++orders));
        EXPECT_EQ(sendReceipt(buyer, receipt)["m"], Credited) << product;
        return Goods{coins(buyer) - before.coins, gems(buyer) - before.gems};
    };
    auto& deal = data->rewards->deals[2];
    fillPiggyBank(27000);
    EXPECT_EQ(buy("once_coins_90000"), Goods{.coins = 90000});
    EXPECT_EQ(buy("piggy_1"), Goods{.coins = 27000});
    EXPECT_EQ(buy("deal_3"), (Goods{.coins = deal.coins, .gems = deal.gems}));
    for (int times = 0; times < 2; ++times) {
        EXPECT_EQ(buy("once_coins_90000"), Goods{.coins = 25000});
        EXPECT_EQ(buy("piggy_1"), Goods{.coins = 25000});
        EXPECT_EQ(buy("deal_3"), Goods{.gems = 150});
    }

    constexpr int Chand = 87;
    server->change([&](Change& change) { OwnedAssets::grant(change, buyer.uid, Chand); });
    EXPECT_EQ(buy("striker_chand"), Goods{.coins = 90000}) << "the player already has this striker";
    EXPECT_EQ(buy("theme_aiman"), Goods{}) << "the player gets the theme";
    EXPECT_EQ(buy("theme_aiman"), Goods{.coins = 180000}) << "the pack for $4.99, like the theme";
}

// Before the payment, a device asks whether the product still contains what it shows. The server then
// promises the product's goods to the device.
TEST_F(ProductsTest, PurchaseGivesWhatTheGameWasPromised) {
    const std::string onceCoins = "once_coins_90000"; // gives 90,000 coins once, and then only 25,000
    auto callFrom = [&](int device, Function& function, const Json& arguments) {
        Json reply;
        server->change([&](Change& change) {
            reply = function(change, {buyer.uid, "", "device" + std::to_string(device)}, arguments);
        });
        return reply["m"];
    };
    constexpr int Promised = 200, NotSold = 404;
    auto ask = [&](int device, const std::string& product, const Json& shownGoods) {
        return callFrom(device, isSoldAsShown, {{"skuId", product}, {"goods", shownGoods}});
    };
    auto buy = [&, orders = 0](int device, const std::string& product) mutable {
        auto before = coins(buyer);
        auto receipt = recordJson(receiptFor(product, "promised-" + std::to_string(++orders)));
        for (int answer : {Credited, AlreadyCredited})
            EXPECT_EQ(callFrom(device, InAppPurchaseHandler, receipt), answer);
        return coins(buyer) - before;
    };
    for (auto& tooMuch : {Json{{"coins", 90001}}, Json{{"coins", 90000}, {"gems", 1}}, Json{{"asset", 86}}})
        EXPECT_EQ(ask(1, onceCoins, tooMuch), NotSold) << tooMuch;
    EXPECT_EQ(ask(1, "unknown", Json::object()), NotSold);

    // The server keeps only the last three promises for a product.
    constexpr int Devices = 10;
    for (int device = 0; device < Devices; ++device)
        EXPECT_EQ(ask(device, onceCoins, {{"coins", 90000}}), Promised);
    EXPECT_EQ(ask(Devices - 1, onceCoins, {{"coins", 1}}), Promised) << "it contains more than one coin";
    int64_t bought = 0;
    for (int times = 0; times < 2; ++times)
        for (int device = 0; device < Devices; ++device) bought += buy(device, onceCoins);
    EXPECT_EQ(bought, 4 * 90000 + (2 * Devices - 4) * 25000)
        << "90,000 coins for the first purchase, and for the three that were promised";
    EXPECT_EQ(ask(1, onceCoins, {{"coins", 25000}}), NotSold) << "the player already has this offer";

    fillPiggyBank(27000);
    EXPECT_EQ(ask(1, "piggy_1", {{"coins", 27000}}), Promised);
    fillPiggyBank(28000);
    EXPECT_EQ(buy(1, "piggy_1"), 28000) << "a match has saved more meanwhile";

    EXPECT_EQ(ask(1, "coins_90000", {{"coins", 90000}}), Promised);
    data->shop->products.erase("coins_90000");
    EXPECT_EQ(buy(1, "coins_90000"), 90000) << "the product was removed while the player was paying";
}

TEST_F(ProductsTest, ABoosterDoublesAllExperience) {
    // Returns what the winner of a match gets.
    auto winnersExperience = [&](bool isBoosted) {
        auto players = playersInStartedMatch();
        auto &winner = players[0], &loser = players[1];
        if (isBoosted)
            for (auto& player : players) sendReceipt(player, receiptFor("booster_1", "order-" + player.uid));
        recordEnoughShots(loser);
        EXPECT_TRUE(leaveMatch(loser));
        EXPECT_EQ(stats(loser).xp, (isBoosted ? 2 : 1) * data->matches->xp["loss"]);
        return serverValue(matchPath(winner, "O/W/x1")).get<int>();
    };
    int usual = winnersExperience(false), boosted = winnersExperience(true);
    EXPECT_GT(usual, 0);
    EXPECT_EQ(boosted, 2 * usual);
}

} // namespace
