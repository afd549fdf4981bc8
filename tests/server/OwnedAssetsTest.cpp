#include "server/account/OwnedAssets.h"

#include "backend/cloud/Cloud.h"
#include "server/Players.h"
#include "server/account/Cards.h"
#include "server/numbers/AssetsData.h"
#include "server/records/Change.h"
#include "time/Spans.h"

namespace {

/// Tests how players get and equip items, such as strikers. Depending on the item, its price is in coins,
/// gems or watched videos, and the player must first collect its pieces.
struct OwnedAssetsTest : Players {
    /// Items of the catalogue: two strikers, two themes, a frame and an avatar.
    static constexpr int Crown = 10, Vega = 12, Teal = 13, Aiman = 86, Dazzle = 47, Nick = 83;
    static constexpr int TealCoins = 20'000, DazzleGems = 180, CrownPieces = 100;
    /// Items that all players own. They aren't in the catalogue.
    static constexpr int DefaultStriker = 73, DefaultTheme = 74, OtherDefaultPuck = 76, DefaultFrame = 77,
                         DefaultAvatar = 78;
    /// The types of items. A player's equipped items have the keys "a0" (striker) to "a4" (frame).
    enum Type { Striker, Theme, Puck, Avatar, Frame };

    /// The server's answers to a purchase.
    static constexpr int Sold = 200, NoVideoLeft = 106, NotEnoughMoney = 107, NotForSale = 110,
                         AlreadyOwned = 111, NoSuchAsset = 112, PriceChanged = 114, NeedsMoreVideos = 115;

    Player me = newPlayer();

    int buy(int id) {
        auto reply = call(me, "assetStoreRelateFunctions-purchaseAsset", {{"assetId", id}});
        EXPECT_EQ(reply["s"], reply["c"] == Sold || reply["c"] == NeedsMoreVideos);
        return reply["c"];
    }
    void giveItem(int id) {
        server->change([&](Change& change) { OwnedAssets::grant(change, me.uid, id); });
    }
    /// Gives the player all pieces of an item, which puts it on sale.
    void collectAllPieces(int id) {
        server->change([&](Change& change) { OwnedAssets::addPieces(change, me.uid, id, 1000); });
    }

    /// Returns the record that equips these items.
    static Json equipping(std::initializer_list<std::pair<Type, Json>> items) {
        Json record;
        for (auto& [type, id] : items) record["a" + std::to_string(type)] = id;
        return record;
    }
    /// Writes this record for the player. Returns whether the server accepts it.
    bool writeEquipped(const Json& record) {
        Game::In in(*me.game);
        Replies<bool> isAccepted;
        (cloud().database("default") / "Y" / me.uid / "a").set(record, isAccepted);
        return waitForReply(isAccepted);
    }
};

TEST_F(OwnedAssetsTest, AssetIsSoldOnceIfItIsForSaleAndCanBePaid) {
    constexpr int Gems = 500;
    setCoins(me, 90'000);
    auto reply =
        call(me, "assetStoreRelateFunctions-purchaseAsset", {{"assetId", Teal}, {"price", TealCoins - 1000}});
    EXPECT_EQ(reply["c"], PriceChanged) << "the player was shown a lower price";

    const struct {
        const char* why;
        int id, coins, answer, paidCoins = 0;
    } cases[] = {
        {"one coin is missing", Teal, TealCoins - 1, NotEnoughMoney},
        {"the coins are just enough", Teal, TealCoins, Sold, TealCoins},
        {"the player owns it now", Teal, 90'000, AlreadyOwned},
        {"pieces are missing", Dazzle, 90'000, NotForSale},
        {"it is sold for money", Aiman, 90'000, NotForSale},
        {"all players own it", DefaultStriker, 90'000, NoSuchAsset},
        {"unknown", 999, 90'000, NoSuchAsset},
        {"negative", -1, 90'000, NoSuchAsset},
    };
    for (auto& [why, id, coinsBefore, answer, paidCoins] : cases) {
        SCOPED_TRACE(why);
        setCoins(me, coinsBefore);
        setGems(me, Gems);
        EXPECT_EQ(buy(id), answer);
        EXPECT_EQ(coins(me), coinsBefore - paidCoins);
        EXPECT_EQ(gems(me), Gems);
    }

    collectAllPieces(Dazzle);
    EXPECT_EQ(buy(Dazzle), Sold);
    EXPECT_EQ(gems(me), Gems - DazzleGems);
}

TEST_F(OwnedAssetsTest, LastPieceUnlocksAndLastVideoBuysAnAsset) {
    server->change([&](Change& change) {
        auto addPieces = [&](int count) {
            return OwnedAssets::addPieces(change, me.uid, Crown, count).status;
        };
        EXPECT_EQ(addPieces(CrownPieces - 1), AssetConfig::Locked);
        EXPECT_EQ(addPieces(1), AssetConfig::ForSale) << "with all its pieces, the item can be bought";
        OwnedAssets::grant(change, me.uid, Crown);
        EXPECT_EQ(addPieces(7), AssetConfig::Bought) << "further pieces change nothing";
    });

    // The avatar Nick costs 60 videos. The game sends a request to buy it after each video.
    collectAllPieces(Nick);
    data->assets->videosADay = 30;
    for (int video = 1; video <= 30; ++video) EXPECT_EQ(buy(Nick), NeedsMoreVideos);
    EXPECT_EQ(buy(Nick), NoVideoLeft) << "the daily limit of videos is reached";
    advanceClock(Span::Day);
    for (int video = 31; video < 60; ++video) EXPECT_EQ(buy(Nick), NeedsMoreVideos);
    EXPECT_EQ(buy(Nick), Sold);
    EXPECT_EQ(buy(Nick), AlreadyOwned);
}

TEST_F(OwnedAssetsTest, OnlyOwnedAssetsAreEquippedAndShownToOthers) {
    giveItem(Teal);  // a theme
    giveItem(Crown); // a striker
    auto other = newPlayer();
    const struct {
        const char* what;
        Json record;
        bool isAllowed;
    } cases[] = {
        {"an own theme", equipping({{Theme, Teal}}), true},
        {"an own striker", equipping({{Striker, Crown}, {Theme, DefaultTheme}}), true},
        {"items that all players own", equipping({{Puck, OtherDefaultPuck}, {Frame, DefaultFrame}}), true},
        {"a striker that the player doesn't own", equipping({{Striker, Vega}}), false},
        {"a theme as a striker", equipping({{Striker, Teal}}), false},
        {"a frame that the player doesn't own", equipping({{Striker, Crown}, {Frame, Dazzle}}), false},
        {"an unknown type", {{"a5", DefaultStriker}}, false},
        {"a text instead of a number", equipping({{Striker, std::to_string(Crown)}}), false},
        {"nothing", nullptr, true},
        {"an own striker and an own theme", equipping({{Striker, Crown}, {Theme, Teal}}), true},
    };
    for (auto& [what, record, isAllowed] : cases) EXPECT_EQ(writeEquipped(record), isAllowed) << what;

    // The same with the server's function.
    auto equip = [&](Player& player, Type type, int id) -> bool {
        return call(player, "assetStoreRelateFunctions-onAssetsUse",
                    {{"assetsId", id}, {"assetsType", int(type)}})["s"];
    };
    EXPECT_FALSE(equip(other, Theme, Teal)) << "this player doesn't own it";
    EXPECT_FALSE(equip(me, Striker, Teal)) << "it is a theme";
    EXPECT_TRUE(equip(me, Avatar, DefaultAvatar));
    auto equipped = "default/Y/" + me.uid + "/a";
    EXPECT_EQ(serverValue(equipped), equipping({{Striker, Crown}, {Theme, Teal}}))
        << "the default avatar isn't stored";

    data->assets->catalogue.erase(std::to_string(Crown));
    EXPECT_TRUE(writeEquipped(equipping({{Striker, Crown}, {Theme, DefaultTheme}})))
        << "an asset that is no longer sold must not block other changes";

    // Others don't see a frame that the player doesn't own.
    setServerValue(equipped, equipping({{Striker, Crown}, {Theme, DefaultTheme}, {Frame, Dazzle}}));
    server->change([&](Change& change) {
        auto shownItems = Cards::profileOf(change, me.uid).equippedAssets;
        EXPECT_EQ(recordJson(shownItems), equipping({{Striker, Crown}, {Theme, DefaultTheme}}));
    });
}

} // namespace
