#include "server/account/OwnedAssets.h"

#include "backend/cloud/Cloud.h"
#include "records/BuiltInAssets.h"
#include "server/Players.h"
#include "server/account/Accounts.h"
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
    static constexpr int TealCoins = 20'000, DazzleGems = 180, CrownPieces = 100, NickVideos = 60;

    /// The server's answers to a purchase.
    enum {
        Sold = 200,
        NoVideoLeft = 106,
        NotEnoughMoney = 107,
        NotForSale = 110,
        AlreadyOwned = 111,
        NoSuchAsset = 112,
        PriceChanged = 114,
        NeedsMoreVideos = 115
    };

    Player who = player();

    int buy(int id) {
        auto reply = call(who, "assetStoreRelateFunctions-purchaseAsset", {{"assetId", id}});
        EXPECT_EQ(reply["s"], reply["c"] == Sold || reply["c"] == NeedsMoreVideos);
        return reply["c"];
    }
    void own(int id) {
        server->change([&](Change& change) { OwnedAssets::grant(change, who.uid, id); });
    }
    /// Gives the player all pieces of an item, which puts it on sale.
    void collectAllPieces(int id) {
        server->change([&](Change& change) { OwnedAssets::addPieces(change, who.uid, id, 1000); });
    }
    void setBalance(const char* currency, int64_t amount) {
        setServerValue("default/Y/" + who.uid + "/m/" + currency, amount);
    }
    int64_t gems() { return serverValue("default/Y/" + who.uid + "/m/" + Accounts::Gems).get<int64_t>(); }

    /// Returns the record that equips these items.
    static Json equipping(std::initializer_list<std::pair<AssetType, Json>> items) {
        Json record = Json::object();
        for (auto& [type, id] : items) record[equippedKey(type)] = id;
        return record;
    }
    /// Writes this record for the player. Returns whether the server accepts it.
    bool writeEquipped(const Json& record) {
        Game::In in(*who.game);
        Replies<bool> isAccepted;
        (cloud().database("default") / "Y" / who.uid / "a").set(record, isAccepted);
        return waitForReply(isAccepted);
    }
};

TEST_F(OwnedAssetsTest, AssetIsSoldOnceIfItIsForSaleAndCanBePaid) {
    constexpr int Gems = 500;
    setBalance(Accounts::Coins, 90'000);
    auto replyToLowerPrice = call(who, "assetStoreRelateFunctions-purchaseAsset",
                                  {{"assetId", Teal}, {"price", TealCoins - 1000}});
    EXPECT_EQ(replyToLowerPrice["c"], PriceChanged) << "the player was shown a lower price";

    const struct {
        const char* why;
        int id, coins, answer, paidCoins = 0;
    } cases[] = {
        {"one coin is missing", Teal, TealCoins - 1, NotEnoughMoney},
        {"the coins are just enough", Teal, TealCoins, Sold, TealCoins},
        {"the player owns it now", Teal, 90'000, AlreadyOwned},
        {"pieces are missing", Dazzle, 90'000, NotForSale},
        {"it is sold for money", Aiman, 90'000, NotForSale},
        {"all players own it", defaultAssetOf(AssetType::STRIKER), 90'000, NoSuchAsset},
        {"unknown", 999, 90'000, NoSuchAsset},
        {"negative", -1, 90'000, NoSuchAsset},
    };
    for (auto& [why, id, coinsBefore, answer, paidCoins] : cases) {
        SCOPED_TRACE(why);
        setBalance(Accounts::Coins, coinsBefore);
        setBalance(Accounts::Gems, Gems);
        EXPECT_EQ(buy(id), answer);
        EXPECT_EQ(coins(who), coinsBefore - paidCoins);
        EXPECT_EQ(gems(), Gems);
    }

    collectAllPieces(Dazzle);
    EXPECT_EQ(buy(Dazzle), Sold);
    EXPECT_EQ(gems(), Gems - DazzleGems);
}

TEST_F(OwnedAssetsTest, LastPieceUnlocksAndLastVideoBuysAnAsset) {
    server->change([&](Change& change) {
        auto addPieces = [&](int count) {
            return OwnedAssets::addPieces(change, who.uid, Crown, count).status;
        };
        EXPECT_EQ(addPieces(CrownPieces - 1), AssetConfig::Locked);
        EXPECT_EQ(addPieces(1), AssetConfig::ForSale) << "all pieces are there, but the item isn't free";
        OwnedAssets::grant(change, who.uid, Crown);
        EXPECT_EQ(addPieces(7), AssetConfig::Bought) << "further pieces change nothing";
    });

    // Each request to buy Nick stands for a watched video.
    collectAllPieces(Nick);
    constexpr int VideosADay = NickVideos / 2;
    data->assets->videosADay = VideosADay;
    for (int video = 1; video <= VideosADay; ++video) EXPECT_EQ(buy(Nick), NeedsMoreVideos);
    EXPECT_EQ(buy(Nick), NoVideoLeft) << "the daily limit of videos is reached";
    utc += Span::Day;
    wait(1);
    for (int video = VideosADay + 1; video < NickVideos; ++video) EXPECT_EQ(buy(Nick), NeedsMoreVideos);
    EXPECT_EQ(buy(Nick), Sold);
    EXPECT_EQ(buy(Nick), AlreadyOwned);
}

TEST_F(OwnedAssetsTest, OnlyOwnedAssetsAreEquippedAndShownToOthers) {
    using enum AssetType;
    constexpr int DefaultTheme = defaultAssetOf(THEME), DefaultFrame = defaultAssetOf(FRAME),
                  DefaultAvatar = defaultAssetOf(AVATAR), OtherDefaultPuck = 76;
    own(Teal);
    own(Crown);
    auto other = player();
    const struct {
        const char* what;
        Json record;
        bool isAllowed;
    } cases[] = {
        {"an own theme", equipping({{THEME, Teal}}), true},
        {"an own striker, and items that all players own",
         equipping(
             {{STRIKER, Crown}, {THEME, DefaultTheme}, {PUCK, OtherDefaultPuck}, {FRAME, DefaultFrame}}),
         true},
        {"a striker that the player doesn't own", equipping({{STRIKER, Vega}}), false},
        {"a theme as a striker", equipping({{STRIKER, Teal}}), false},
        {"a frame that the player doesn't own", equipping({{STRIKER, Crown}, {FRAME, Dazzle}}), false},
        {"an unknown type", {{"a5", defaultAssetOf(STRIKER)}}, false},
        {"a text instead of a number", equipping({{STRIKER, std::to_string(Crown)}}), false},
        {"nothing", nullptr, true},
        {"an own striker and an own theme", equipping({{STRIKER, Crown}, {THEME, Teal}}), true},
    };
    for (auto& [what, record, isAllowed] : cases) EXPECT_EQ(writeEquipped(record), isAllowed) << what;

    // The same with the server's function.
    auto equip = [&](Player& player, AssetType type, int id) -> bool {
        return call(player, "assetStoreRelateFunctions-onAssetsUse",
                    {{"assetsId", id}, {"assetsType", int(type)}})["s"];
    };
    EXPECT_FALSE(equip(other, THEME, Teal)) << "only `who` owns it";
    EXPECT_FALSE(equip(who, STRIKER, Teal)) << "it is a theme";
    EXPECT_TRUE(equip(who, AVATAR, DefaultAvatar));
    auto equipped = "default/Y/" + who.uid + "/a";
    EXPECT_EQ(serverValue(equipped), equipping({{STRIKER, Crown}, {THEME, Teal}}))
        << "the default avatar isn't stored";

    data->assets->catalogue.erase(std::to_string(Crown));
    EXPECT_TRUE(writeEquipped(equipping({{STRIKER, Crown}, {THEME, DefaultTheme}})))
        << "an asset that is no longer sold must not block other changes";

    // Others don't see a frame that the player doesn't own.
    setServerValue(equipped + "/" + equippedKey(FRAME), Dazzle);
    server->change([&](Change& change) {
        EXPECT_EQ(Cards::profileOf(change, who.uid).equippedAssets,
                  (TextMap<int>{{equippedKey(STRIKER), Crown}, {equippedKey(THEME), DefaultTheme}}));
    });
}

} // namespace
