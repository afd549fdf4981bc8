#include "server/account/OwnedAssets.h"

#include "backend/cloud/Cloud.h"
#include "server/Players.h"
#include "server/account/Cards.h"
#include "server/numbers/AssetsData.h"
#include "server/records/Change.h"

namespace {

/// Ids of items in the catalogue. Teal costs 20,000 coins, and Dazzle costs 180 gems.
constexpr int Teal = 13, Dazzle = 47, Nick = 83, Crown = 10, Aiman = 86;

struct OwnedAssetsTest : Players {
    int buy(int id) {
        auto reply = call(who, "assetStoreRelateFunctions-purchaseAsset", {{"assetId", id}});
        EXPECT_EQ(reply["s"], reply["c"] == 200 || reply["c"] == 115);
        return reply["c"];
    }
    void own(int id) {
        server->change([&](Change& change) { OwnedAssets::grant(change, who.uid, id); });
    }
    void unlock(int id) {
        server->change([&](Change& change) { OwnedAssets::addPieces(change, who.uid, id, 1000); });
    }
    void purse(const char* which, int64_t amount) {
        setServerValue("default/Y/" + who.uid + "/m/" + which, amount);
    }
    bool wear(const Json& map) {
        Game::In in(*who.game);
        Replies<bool> kept;
        (cloud().database("default") / "Y" / who.uid / "a").set(map, kept);
        return waitForReply(kept);
    }

    Player who = player();
};

TEST_F(OwnedAssetsTest, AssetIsSoldOnceIfItIsForSaleAndCanBePaid) {
    const struct {
        int id;
        int64_t coins, gems;
        int code;
        int64_t coinsLeft, gemsLeft;
    } cases[] = {{Teal, 19999, 500, 107, 19999, 500},  {Teal, 20000, 500, 200, 0, 500},
                 {Teal, 90000, 500, 111, 90000, 500},  {Dazzle, 90000, 500, 110, 90000, 500},
                 {Aiman, 90000, 500, 110, 90000, 500}, {73, 90000, 500, 112, 90000, 500},
                 {999, 90000, 500, 112, 90000, 500},   {-1, 90000, 500, 112, 90000, 500}};
    purse("c", 90000);
    EXPECT_EQ(
        call(who, "assetStoreRelateFunctions-purchaseAsset", {{"assetId", Teal}, {"price", 19000}})["c"], 114)
        << "the player was shown a lower price";
    for (auto& c : cases) {
        purse("c", c.coins);
        purse("u", c.gems);
        EXPECT_EQ(buy(c.id), c.code) << c.id;
        EXPECT_EQ(coins(who), c.coinsLeft) << c.id;
        EXPECT_EQ(serverValue("default/Y/" + who.uid + "/m/u"), c.gemsLeft) << c.id;
    }
    unlock(Dazzle);
    EXPECT_EQ(buy(Dazzle), 200);
    EXPECT_EQ(serverValue("default/Y/" + who.uid + "/m/u"), 320);
}

TEST_F(OwnedAssetsTest, LastPieceUnlocksAndLastVideoBuysAnAsset) {
    server->change([&](Change& change) {
        EXPECT_EQ(OwnedAssets::addPieces(change, who.uid, Crown, 99).status, AssetConfig::Locked);
        EXPECT_EQ(OwnedAssets::addPieces(change, who.uid, Crown, 1).status, AssetConfig::ForSale);
        OwnedAssets::grant(change, who.uid, Crown);
        EXPECT_EQ(OwnedAssets::addPieces(change, who.uid, Crown, 7).status, AssetConfig::Bought);
    });
    unlock(Nick);
    data->assets->videosADay = 30;
    for (int video = 1; video <= 30; ++video) EXPECT_EQ(buy(Nick), 115);
    EXPECT_EQ(buy(Nick), 106) << "the daily limit of videos is reached";
    utc += 86400000;
    wait(1);
    for (int video = 31; video < 60; ++video) EXPECT_EQ(buy(Nick), 115);
    EXPECT_EQ(buy(Nick), 200);
    EXPECT_EQ(buy(Nick), 111);
}

TEST_F(OwnedAssetsTest, OnlyOwnedAssetsAreEquippedAndShownToOthers) {
    own(Teal);
    own(Crown);
    auto theirs = player();
    const std::pair<Json, bool> cases[] = {{{{"a1", Teal}}, true},
                                           {{{"a0", Crown}, {"a1", 74}, {"a2", 76}, {"a4", 77}}, true},
                                           {{{"a0", 12}}, false},
                                           {{{"a0", Teal}}, false},
                                           {{{"a0", Crown}, {"a4", Dazzle}}, false},
                                           {{{"a5", 73}}, false},
                                           {{{"a0", "10"}}, false},
                                           {nullptr, true},
                                           {{{"a0", Crown}, {"a1", Teal}}, true}};
    for (auto& [map, isAllowed] : cases) EXPECT_EQ(wear(map), isAllowed) << map;

    auto use = [&](Player& player, int id, int type) -> bool {
        return call(player, "assetStoreRelateFunctions-onAssetsUse",
                    {{"assetsId", id}, {"assetsType", type}})["s"];
    };
    EXPECT_FALSE(use(theirs, Teal, 1));
    EXPECT_FALSE(use(who, Teal, 0));
    EXPECT_TRUE(use(who, 78, 3));
    EXPECT_EQ(serverValue("default/Y/" + who.uid + "/a"), Json({{"a0", Crown}, {"a1", Teal}}));

    data->assets->catalogue.erase(std::to_string(Crown));
    EXPECT_TRUE(wear({{"a0", Crown}, {"a1", 74}}))
        << "an asset that is no longer sold must not block other changes";
    setServerValue("default/Y/" + who.uid + "/a/a4", Dazzle);
    server->change([&](Change& change) {
        EXPECT_EQ(Cards::profileOf(change, who.uid).equippedAssets,
                  (TextMap<int>{{"a0", Crown}, {"a1", 74}}));
    });
}

} // namespace
