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

struct ProductsTest : Players {
    Player buyer = player();

    StoreReceipt signedBy(const std::string& key, const std::string& product, const std::string& order) {
        StoreReceipt receipt{product, order};
        receipt.signature = TestStoreKey::sign(key, receipt);
        return receipt;
    }
    StoreReceipt sold(const std::string& product, const std::string& order) {
        return signedBy(data->testStoreKey, product, order);
    }
    Json credit(Player& who, const StoreReceipt& receipt) {
        return call(who, "InAppPurchaseHandler", recordJson(receipt));
    }
    Json mine(const std::string& under) { return serverValue("default/Y/" + buyer.uid + "/" + under); }
};

TEST_F(ProductsTest, BiggerPacksAndSalesGiveMoreForTheMoney) {
    auto cents = [&](const std::string& product) {
        auto& price = data->shop->products.find(product)->price;
        EXPECT_TRUE(price.starts_with("$")) << product;
        return std::stod(price.substr(1)) * 100;
    };
    std::map<std::string, double> best; ///< the best amount for one cent in the shops, by kind
    for (auto& [id, catalogue] : data->shop->catalogues) {
        std::map<std::string, std::pair<int64_t, double>> last;
        for (auto& [product, card] : catalogue.cards) {
            auto& gives = data->shop->products.find(product)->goods;
            if (gives.size() > 1) continue;
            auto& [kind, amount] = *gives.begin();
            double worth = double(amount) / cents(product);
            bool isSale = catalogue.hours > 0;
            if (isSale) {
                EXPECT_GT(worth, 1.5 * best[kind]) << product;
            }
            if (auto before = last.find(kind); before != last.end()) {
                EXPECT_GT(amount, before->second.first) << product;
                EXPECT_GT(worth, before->second.second) << product;
            }
            last[kind] = {amount, worth};
            if (!isSale && id != "310") best[kind] = std::max(best[kind], worth);
        }
    }
    EXPECT_EQ(best.size(), 6u);
}

TEST_F(ProductsTest, OnlySignedReceiptsCountAndEachOrderOnce) {
    auto other = player();
    auto good = sold("coins_90000", "order-1");
    auto swapped = good, again = good;
    swapped.product = "coins_2500000";
    again.orderId = "order-2";
    for (auto& forged :
         {swapped, again, StoreReceipt{"coins_90000", "order-3"}, sold("unknown", "order-4"),
          sold("coins_90000", ""), sold("coins_90000", "a/b"),
          signedBy("another key", "coins_90000", "order-5"), signedBy("", "coins_90000", "order-6")})
        EXPECT_TRUE(credit(buyer, forged).is_string()) << recordText(forged);
    EXPECT_EQ(coins(buyer), 25000);

    EXPECT_EQ(credit(buyer, good)["m"], 200);
    EXPECT_EQ(credit(buyer, good)["m"], 201);
    EXPECT_EQ(credit(other, good)["m"], 201) << "another account sends the same receipt";
    EXPECT_EQ(coins(buyer), 25000 + 90000);
    EXPECT_EQ(coins(other), 25000);

    data->testStoreKey.clear();
    EXPECT_TRUE(credit(buyer, sold("coins_90000", "order-7")).is_string())
        << "an empty key must not sign receipts";
}

TEST_F(ProductsTest, EachKindIsCredited) {
    int64_t bought = utc;
    for (auto* product : {"gems_60", "booster_3", "booster_1", "voice_7", "places_30_30", "buddies_4",
                          "bumper_spins_3", "bumper_shots_2", "theme_aiman"})
        EXPECT_EQ(credit(buyer, sold(product, std::string("order-") + product))["m"], 200) << product;
    EXPECT_EQ(mine("m/u"), 50 + 60);
    EXPECT_EQ(mine("P/sf/bb"), 34);
    EXPECT_EQ(mine("P/sf/br"), 30);
    EXPECT_EQ(mine("P/b/pu"), 1);
    EXPECT_NEAR(double(mine("P/b/put").get<int64_t>() - bought) / Span::Day, 4, 0.01)
        << "one after the other";
    EXPECT_NEAR(double(mine("P/v").get<int64_t>() - bought) / Span::Day, 7, 0.01);
    EXPECT_EQ(serverValue("economy/S/" + buyer.uid + "/b/ba"), 3);
    server->change([&](Change& change) { EXPECT_TRUE(OwnedAssets::isOwned(change, buyer.uid, 86)); });

    utc += int64_t(4.1 * Span::Day);
    wait(1);
    EXPECT_EQ(mine("P/b/pu"), 0) << "games are notified of the end";
}

TEST_F(ProductsTest, DealAndPiggyBanksArePaidOnce) {
    auto book = "system/rewards/" + buyer.uid;
    auto buy = [&](const std::string& product) {
        auto before = coins(buyer);
        auto receipt = sold(product, "order-" + product);
        EXPECT_EQ(credit(buyer, receipt)["m"], 200) << product;
        EXPECT_EQ(credit(buyer, receipt)["m"], 201) << product;
        return coins(buyer) - before;
    };
    setServerValue(book + "/piggy",
                   {{"c", 1}, {"p1", {{"c", 27000}, {"rc", 50000}}}, {"p2", {{"rc", 200000}}}});
    EXPECT_EQ(buy("piggy_1"), 27000);
    EXPECT_EQ(serverValue(book + "/piggy/c"), 2);
    EXPECT_EQ(buy("piggy_2"), 90000) << "never less than the shop gives for its price";
    EXPECT_EQ(serverValue(book + "/piggy/p2/s"), 2);

    auto& deals = data->rewards->deals;
    int64_t gems = mine("m/u");
    EXPECT_EQ(buy("deal_3"), deals[2].coins);
    EXPECT_EQ(mine("m/u"), gems + deals[2].gems);
    EXPECT_GT(mine("P/b/put"), utc);
    // The player has bought the third deal before claiming the first two. So the server must not offer the
    // third deal after the second.
    auto claim = [&](int deal) {
        return call(buyer, "LockedDealManagerFunc-onLockedDealClaimManager", {{"deal", deal}});
    };
    EXPECT_EQ(claim(1)["data"]["c"], 2);
    for (int video = 1; video < deals[1].videosNeeded; ++video) claim(2);
    EXPECT_EQ(claim(2)["data"]["c"], 4);
    EXPECT_EQ(call(buyer, "LockedDealManagerFunc-onLockedDealRequestManager", {})["m"], 201);
}

TEST_F(ProductsTest, SecondPurchaseOfAOneTimeOfferIsAnOrdinaryPack) {
    auto buy = [&, orders = 0](const std::string& product) mutable {
        auto before = std::pair(coins(buyer), mine("m/u").get<int64_t>());
        EXPECT_EQ(credit(buyer, sold(product, "again-" + std::to_string(++orders)))["m"], 200) << product;
        return std::pair(coins(buyer) - before.first, mine("m/u").get<int64_t>() - before.second);
    };
    using Gain = std::pair<int64_t, int64_t>;
    setServerValue("system/rewards/" + buyer.uid + "/piggy",
                   {{"c", 1}, {"p1", {{"c", 27000}, {"rc", 50000}}}, {"p2", {{"rc", 200000}}}});
    EXPECT_EQ(buy("once_coins_90000"), Gain(90000, 0));
    EXPECT_EQ(buy("piggy_1"), Gain(27000, 0));
    EXPECT_EQ(buy("deal_3"), Gain(data->rewards->deals[2].coins, data->rewards->deals[2].gems));
    for (int times = 0; times < 2; ++times) {
        EXPECT_EQ(buy("once_coins_90000"), Gain(25000, 0));
        EXPECT_EQ(buy("piggy_1"), Gain(25000, 0));
        EXPECT_EQ(buy("deal_3"), Gain(0, 150));
    }
    server->change([&](Change& change) { OwnedAssets::grant(change, buyer.uid, 87); });
    EXPECT_EQ(buy("striker_chand"), Gain(90000, 0)) << "the player already has this striker";
    EXPECT_EQ(buy("theme_aiman"), Gain(0, 0));
    EXPECT_EQ(buy("theme_aiman"), Gain(180000, 0));
}

TEST_F(ProductsTest, PurchaseGivesWhatTheGameWasPromised) {
    std::string once = "once_coins_90000";
    int orders = 0;
    auto asDevice = [&](int device, Function& function, const Json& arguments) {
        Json reply;
        server->change([&](Change& change) {
            reply = function(change, {buyer.uid, "", "device" + std::to_string(device)}, arguments);
        });
        return reply["m"];
    };
    auto ask = [&](int device, const std::string& product, const Json& goods) {
        return asDevice(device, isSoldAsShown, {{"skuId", product}, {"goods", goods}});
    };
    auto buy = [&](int device, const std::string& product) {
        auto before = coins(buyer);
        auto receipt = sold(product, "promised-" + std::to_string(++orders));
        for (int code : {200, 201})
            EXPECT_EQ(asDevice(device, InAppPurchaseHandler, recordJson(receipt)), code);
        return coins(buyer) - before;
    };
    for (auto& lie : {Json{{"coins", 90001}}, Json{{"coins", 90000}, {"gems", 1}}, Json{{"asset", 86}}})
        EXPECT_EQ(ask(1, once, lie), 404) << lie;
    EXPECT_EQ(ask(1, "unknown", Json::object()), 404);

    constexpr int Devices = 10;
    for (int device = 0; device < Devices; ++device) EXPECT_EQ(ask(device, once, {{"coins", 90000}}), 200);
    EXPECT_EQ(ask(Devices - 1, once, {{"coins", 1}}), 200) << "the player asks again";
    int64_t all = 0;
    for (int times = 0; times < 2; ++times)
        for (int device = 0; device < Devices; ++device) all += buy(device, once);
    EXPECT_EQ(all, 4 * 90000 + (2 * Devices - 4) * 25000)
        << "the first purchase, and three that were promised";
    EXPECT_EQ(ask(1, once, {{"coins", 25000}}), 404);

    setServerValue("system/rewards/" + buyer.uid + "/piggy",
                   {{"c", 1}, {"p1", {{"c", 27000}, {"rc", 50000}}}, {"p2", {{"rc", 200000}}}});
    EXPECT_EQ(ask(1, "piggy_1", {{"coins", 27000}}), 200);
    setServerValue("system/rewards/" + buyer.uid + "/piggy/p1/c", 28000);
    EXPECT_EQ(buy(1, "piggy_1"), 28000) << "a match has saved more meanwhile";
}

TEST_F(ProductsTest, ABoosterDoublesAllExperience) {
    int gained[2] = {};
    for (bool isBoosted : {false, true}) {
        auto winner = player(), loser = player();
        for (auto* who : {&winner, &loser}) {
            if (isBoosted) credit(*who, sold("booster_1", "order-" + who->uid));
            EXPECT_EQ(search(*who)["s"], true);
        }
        wait(1);
        for (auto* who : {&winner, &loser}) {
            takeSeat(*who);
            EXPECT_TRUE(join(*who));
        }
        wait(1);
        recordEnoughShots(loser);
        EXPECT_TRUE(write(loser, "P/T/" + loser.key, 1));
        wait(1);
        gained[isBoosted] = serverValue(at(winner, "O/W/x1"));
        EXPECT_EQ(serverValue("default/Y/" + loser.uid + "/m/x"),
                  (isBoosted ? 2 : 1) * data->matches->xp["loss"]);
    }
    EXPECT_GT(gained[0], 0);
    EXPECT_EQ(gained[1], 2 * gained[0]);
}

} // namespace
