#include "RecordedToasts.h"
#include "store/assets/AssetsManager.h"

#include "FakeAnalytics.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "drive/BadConnection.h"
#include "records/MultiplayerStats_Node.h"
#include "server/World.h"
#include "server/account/OwnedAssets.h"
#include "server/numbers/AssetsData.h"
#include "server/records/Change.h"
#include "shared/AssetsList.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"
#include "store/SomeAssets.h"
#include "store/assets/AssetPrefs.h"

using testing::ElementsAre;

namespace {

using enum AssetType;
using enum AssetStatus;

using namespace SomeAssets;

/// An item that isn't in the built-in catalogue.
constexpr int NewItem = 500;

/// Fixture with a guest, and the class that manages their items.
struct AssetsTest : World {
    Game& game = guest(StoresData); // so that the app can be restarted
    std::optional<Game::In> in{game};
    std::vector<std::string>* toasts = &app().make<RecordedToasts>().all;

    AssetsTest() { wait(1); }
    void giveToPlayer(int item) {
        server->change([&](Change& change) { OwnedAssets::grant(change, game.uid(), item); });
    }
    void setProgress(int item, const OwnedAssets::Progress& progress) {
        setServerValue("system/assets/" + game.uid() + "/" + std::to_string(item),
                       {{"cp", progress.pieces}, {"s", progress.status}, {"vw", progress.videos}});
    }
    /// Returns an item of the server's catalogue. The test may change it.
    AssetConfig& inCatalogue(int item) { return data->assets->catalogue[std::to_string(item)]; }
    /// Loads the catalogue and the player's items again, as at the next start.
    void reload() {
        assetsManager().ClearMasterAssetData();
        assetsManager().GetAssetStoreData();
        wait(1);
    }
    static AssetStatus status(int item) {
        auto* asset = assetsManager().GetAssetByID(item);
        return assetsManager().GetAssetStatus(item, asset ? asset->type : STRIKER);
    }
    /// Buys an item for coins. Gets no reply if the purchase isn't possible.
    Replies<bool> purchase(int item) {
        Replies<bool> isSold;
        assetsManager().TryPurchase(item, isSold);
        return isSold;
    }
};

TEST_F(AssetsTest, EveryItemHasItsImage) {
    for (auto& [key, asset] : data->assets->catalogue) {
        ASSERT_TRUE(assetsList().IsAssetAvailable(asset.id, asset.type)) << "collection.json lacks " << key;
        auto image = assetsList().GetAssets(asset.id, asset.type).GetDisplay();
        EXPECT_TRUE(std::filesystem::exists("assets/art/" + image)) << image;
    }
}

// Players collect an item's pieces from chests. When it is complete, the server offers it for sale.
TEST_F(AssetsTest, StatusDependsOnPiecesAndPurchase) {
    const struct {
        OwnedAssets::Progress onServer; ///< stored status: 0 locked, 1 for sale, 2 bought
        AssetStatus inApp;
    } cases[] = {
        {{.pieces = 0, .status = 0}, Locked},     // no piece yet
        {{.pieces = 3, .status = 0}, Collecting}, // needs more pieces
        {{.pieces = 100, .status = 0}, Locked},   // complete, but not yet for sale
        {{.pieces = 3, .status = 1}, ForSale},    // the status counts, not the pieces
        {{.pieces = 0, .status = 2}, Owned},
    };
    for (auto& c : cases) {
        setProgress(Crown, c.onServer);
        assetsManager().GetUserAssetsData();
        wait(0.5);
        EXPECT_EQ(status(Crown), c.inApp) << c.onServer.pieces << " pieces, status " << c.onServer.status;
    }

    assetsManager().equip(Crown, STRIKER);
    assetsManager().equip(Nick, AVATAR); // ignored, because the player doesn't own this item
    EXPECT_EQ(status(Crown), InUse);
    EXPECT_EQ(status(DefaultStriker), Owned) << "replaced by the new one";
    EXPECT_EQ(status(DefaultAvatar), InUse);
    EXPECT_EQ(status(NewItem), Locked) << "unknown items count as locked";
    wait(1);
    EXPECT_EQ(serverValue("default/Y/" + game.uid() + "/a/a0"), Crown) << "the striker in the account";

    Prefs::ToggleUnlockAssets = 1; // a switch for developers
    EXPECT_EQ(status(Nick), Owned);
}

// Three items are sold for money, until a given day. After that, the catalogue contains only those of them
// that the player owns.
TEST_F(AssetsTest, CatalogueContainsDefaultsAndTheCurrentSale) {
    const auto *yesterday = "2025-12-31", *today = "2026-01-01", *inTwoDays = "2026-01-03";
    const struct {
        const char* lastDay;
        bool isDisabled = false, isBought = false;
        bool isInCatalogue = false;
        int daysLeft = 0;
    } cases[] = {
        {.lastDay = inTwoDays, .isInCatalogue = true, .daysLeft = 3}, // with today and the last day
        {.lastDay = today, .isInCatalogue = true, .daysLeft = 1},
        {.lastDay = yesterday},
        {.lastDay = inTwoDays, .isDisabled = true},
        {.lastDay = yesterday, .isBought = true, .isInCatalogue = true},
        {.lastDay = inTwoDays, .isDisabled = true, .isBought = true, .isInCatalogue = true},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::Message() << "until " << c.lastDay << (c.isDisabled ? ", disabled" : "")
                                        << (c.isBought ? ", bought" : ""));
        Prefs::DirectAssetSaleActive = !c.isDisabled;
        for (int item : {Aiman, Chand, Zahi}) inCatalogue(item).saleEndDate = c.lastDay;
        setProgress(Zahi, {.status = c.isBought ? AssetConfig::Bought : AssetConfig::Locked});
        reload();
        EXPECT_EQ(assetsManager().GetAssetByID(Zahi) != nullptr, c.isInCatalogue);
        EXPECT_EQ(assetsManager().remainingTimeForDAS(), c.daysLeft);
        EXPECT_EQ(assetsManager().directAssetSaleAssets().size(), c.daysLeft ? 3u : 0u);
        EXPECT_FALSE(assetsManager().SaleAvlAndPurchasedAllAssets());
    }

    // A new catalogue from the server can't replace the default items. Its invalid entries are ignored.
    data->assets->catalogue = {{std::to_string(DefaultStriker), {.type = FRAME}},
                               {"not a number", {}},
                               {std::to_string(NewItem), {.AssetName = "New", .type = PUCK}}};
    reload();
    EXPECT_EQ(assetsManager().GetAssetByID(DefaultStriker)->type, STRIKER);
    EXPECT_EQ(assetsManager().GetAssetByID(NewItem)->AssetName, "New");
    EXPECT_EQ(assetsManager().GetAssetByID(Teal), nullptr);
    std::vector<int> tokens;
    for (auto* asset : assetsManager().GetAssetsByType(PUCK)) tokens.push_back(asset->id);
    EXPECT_THAT(tokens, ElementsAre(DefaultWhiteTokens, NewItem, NeonGreen))
        << "the player owns a gift, which stays, and only one of the two default sets is listed";
}

TEST_F(AssetsTest, NewCatalogueIsRequestedUntilItArrives) {
    int version = Prefs::Bundle_AssetStore_version;
    auto name = [] { return assetsManager().GetAssetByID(Teal)->AssetName; };
    inCatalogue(Teal).AssetName = "Jade";
    assetsManager().GetAssetStoreData();
    wait(1);
    EXPECT_EQ(name(), "Teal") << "the version hasn't changed";

    // The remote configuration announces a new version, but the connection is lost.
    data->configuration["AssetStore_v"] = std::to_string(version + 1);
    cloud().config.fetch(0, "", {});
    wait(1);
    cloud().config.activate();
    game.connector().isOffline = true;
    wait(1);
    assetsManager().GetAssetStoreData();
    wait(11);
    EXPECT_EQ(name(), "Teal");
    EXPECT_EQ(Prefs::Bundle_AssetStore_version, version);

    game.connector().isOffline = false;
    wait(11);
    EXPECT_EQ(name(), "Jade");
    EXPECT_EQ(Prefs::Bundle_AssetStore_version, version + 1);
}

TEST_F(AssetsTest, OwnedItemsAreStoredForTheirAccountOnly) {
    giveToPlayer(Teal);
    giveToPlayer(Zahi);
    reload();
    assetsManager().markNew(Teal);
    assetsManager().markNew(Teal);
    assetsManager().markNew(Crown);
    assetsManager().SeenAsset(Crown);
    EXPECT_THAT(assetsManager().newlyUnlockedAssets(), ElementsAre(Teal));

    // After a restart without a connection, the stored items are used.
    in.reset();
    restart(game);
    in.emplace(game);
    game.connector().isOffline = true;
    accountSession().resumeSignIn();
    reload();
    EXPECT_EQ(status(Teal), Owned);
    EXPECT_EQ(status(Zahi), Owned);
    EXPECT_EQ(status(Crown), Locked);

    // Another account doesn't get them.
    game.connector().isOffline = false;
    wait(11);
    accountSession().signOutUser();
    EXPECT_EQ(status(Teal), Locked);
    wait(1);
    accountSession().playAsGuest({});
    wait(2);
    EXPECT_TRUE(assetsManager().isLoaded());
    EXPECT_EQ(status(Teal), ForSale) << "as for all new players";
    EXPECT_TRUE(assetsManager().newlyUnlockedAssets().empty());
}

TEST_F(AssetsTest, LatePurchaseIsPaidOnceAndShown) {
    const int coinsAfter = 30000;
    setCoinsOnServer(game.uid(), coinsAfter + inCatalogue(Teal).assetCost.value);
    wait(1);
    auto isSold = purchase(Teal);
    waitWithoutServer(11); // the app waits for ten seconds
    EXPECT_EQ(isSold.count(), 1);
    EXPECT_FALSE(isSold.last());
    EXPECT_THAT(*toasts, ElementsAre("Done_when_online"));
    EXPECT_EQ(status(Teal), ForSale);

    wait(15); // the server processes the purchase now
    EXPECT_EQ(status(Teal), Owned);
    EXPECT_THAT(*toasts, ElementsAre("Done_when_online", "Asset_purchased_succesfully"));
    EXPECT_EQ(coinsOnServer(game), coinsAfter);

    EXPECT_FALSE(purchase(Teal).count());
    wait(1);
    EXPECT_EQ(toasts->back(), "ASSET is Already purchased");
    EXPECT_EQ(coinsOnServer(game), coinsAfter);
    EXPECT_EQ(onlineStats().totalCoins, coinsAfter);
}

TEST_F(AssetsTest, VideosUnlockAnItemOfTheWelcomeWeek) {
    auto& analytics = app().make<FakeAnalytics>();
    const int neededVideos = inCatalogue(Nick).assetCost.value;
    setProgress(Nick, {.status = AssetConfig::ForSale, .videos = neededVideos - 2});
    reload();
    EXPECT_FALSE(purchase(Nick).count()) << "this item can't be bought with coins";
    wait(1);
    auto watchedVideos = [] { return assetsManager().GetAssetByID(Nick)->assetCost.watchedAds; };
    EXPECT_EQ(watchedVideos(), neededVideos - 2);
    for (auto [videos, statusAfterVideo] : {std::pair{neededVideos - 1, ForSale}, {neededVideos, Owned}}) {
        Replies<bool> isCounted;
        assetsManager().CountVideo(Nick, isCounted); // the player has watched one more
        wait(1);
        EXPECT_TRUE(isCounted.last());
        EXPECT_EQ(watchedVideos(), videos) << "the server's count";
        EXPECT_EQ(status(Nick), statusAfterVideo);
    }
    EXPECT_THAT(analytics.events, testing::Contains(testing::HasSubstr("R5_purchase")))
        << "counted like a purchase";
}

// The text names the first of the cities whose chests contain the item. A "+" stands for the cities after it.
TEST(AssetTerms, TellWhereAnItemIsFound) {
    const struct {
        const char *cities, *textKey;
    } cases[] = {{"2", "find_in_france_chests"},
                 {"1,2,3,4", "find_in_singapure+_chests"},
                 {"-", "find_in_chests"},  // no city
                 {"7", "find_in_chests"}}; // an unknown city
    for (auto& c : cases) EXPECT_EQ(AssetsManager::ReturnFinalTerm(c.cities), c.textKey);
}

} // namespace
