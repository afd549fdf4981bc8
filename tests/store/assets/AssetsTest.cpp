#include "ToldToasts.h"
#include "store/assets/AssetsManager.h"

#include "FakeAnalytics.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "duel/BadConnection.h"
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

struct AssetsTest : World {
    Game& game = guest(true);
    std::optional<Game::In> in{game};
    std::vector<std::string>* toasts = &app().make<ToldToasts>().all;

    AssetsTest() { wait(1); }
    void own(const std::string& uid, int id) {
        server->change([&](Change& change) { OwnedAssets::grant(change, uid, id); });
    }
    static AssetStatus status(int id) {
        auto* asset = assetsManager().GetAssetByID(id);
        return assetsManager().GetAssetStatus(id, asset ? asset->type : STRIKER);
    }
    /// Loads the catalogue of items again, as at the next start.
    void fetch() {
        assetsManager().ClearMasterAssetData();
        assetsManager().GetAssetStoreData();
        wait(1);
    }
    Replies<bool> purchase(int id) {
        Replies<bool> sold;
        assetsManager().TryPurchase(id, sold);
        return sold;
    }
};

TEST_F(AssetsTest, EveryItemHasItsImage) {
    for (auto& [key, asset] : data->assets->catalogue) {
        ASSERT_TRUE(assetsList().IsAssetAvailable(asset.id, asset.type)) << "collection.json lacks " << key;
        auto image = assetsList().GetAssets(asset.id, asset.type).GetDisplay();
        EXPECT_TRUE(std::filesystem::exists("assets/art/" + image)) << image;
    }
}

TEST_F(AssetsTest, StatusDependsOnPiecesAndPurchase) {
    const struct {
        int pieces, status;
        AssetStatus shown;
    } cases[] = {{0, 0, Locked}, {3, 0, Collecting}, {100, 0, Locked}, {3, 1, ForSale}, {0, 2, Owned}};
    for (auto& c : cases) {
        setServerValue("system/assets/" + game.uid() + "/10", {{"cp", c.pieces}, {"s", c.status}});
        assetsManager().GetUserAssetsData();
        wait(0.5);
        EXPECT_EQ(status(Crown), c.shown) << c.pieces << " pieces, " << c.status;
    }
    assetsManager().equip(Crown, STRIKER);
    assetsManager().equip(Nick, AVATAR); // ignored, because the player doesn't own this item
    EXPECT_EQ(status(Crown), InUse);
    EXPECT_EQ(status(73), Owned);
    EXPECT_EQ(status(78), InUse) << "by default, the profile picture is in use";
    EXPECT_EQ(status(999), Locked);
    wait(1);
    EXPECT_EQ(serverValue("default/Y/" + game.uid() + "/a/a0"), Crown);

    Prefs::ToggleUnlockAssets = 1;
    EXPECT_EQ(status(Nick), Owned);
}

TEST_F(AssetsTest, CatalogueContainsDefaultsAndTheCurrentSale) {
    auto catalogue = data->assets->catalogue;
    struct Case {
        const char* what;
        bool isOnSale;
        std::string lastDay;
        int status;
        bool isThere;
        int daysLeft;
    };
    for (auto& c : {Case{"sold", true, "2026-01-03", 0, true, 3},
                    {"the last day", true, "2026-01-01", 0, true, 1},
                    {"over", true, "2025-12-31", 0, false, 0},
                    {"switched off", false, "2026-01-03", 0, false, 0},
                    {"over, and bought", true, "2025-12-31", 2, true, 0},
                    {"switched off, and bought", false, "2026-01-03", 2, true, 0}}) {
        SCOPED_TRACE(c.what);
        Prefs::DirectAssetSaleActive = c.isOnSale;
        for (const char* id : {"86", "87", "88"}) data->assets->catalogue[id].saleEndDate = c.lastDay;
        setServerValue("system/assets/" + game.uid() + "/88", {{"s", c.status}});
        fetch();
        EXPECT_EQ(assetsManager().GetAssetByID(Zahi) != nullptr, c.isThere);
        EXPECT_EQ(assetsManager().remainingTimeForDAS(), c.daysLeft);
        EXPECT_EQ(assetsManager().directAssetSaleAssets().size(), c.daysLeft ? 3u : 0u);
        EXPECT_FALSE(assetsManager().SaleAvlAndPurchasedAllAssets());
    }
    // A catalogue from the server can't replace the default items. Its invalid entries are ignored.
    data->assets->catalogue = {
        {"73", {.type = FRAME}}, {"x", {}}, {"500", {.AssetName = "New", .type = PUCK}}};
    fetch();
    EXPECT_EQ(assetsManager().GetAssetByID(73)->type, STRIKER);
    EXPECT_EQ(assetsManager().GetAssetByID(500)->AssetName, "New");
    EXPECT_EQ(assetsManager().GetAssetsByType(PUCK).size(), 3u)
        << "with an owned gift, and one of two equal assets";
    EXPECT_EQ(assetsManager().GetAssetByID(Teal), nullptr);
}

TEST_F(AssetsTest, NewCatalogueIsRequestedUntilItArrives) {
    int version = Prefs::Bundle_AssetStore_version;
    data->assets->catalogue["13"].AssetName = "Jade";
    auto name = [] { return assetsManager().GetAssetByID(Teal)->AssetName; };
    assetsManager().GetAssetStoreData();
    wait(1);
    EXPECT_EQ(name(), "Teal") << "the version hasn't changed";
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

TEST_F(AssetsTest, OwnedAssetsAreStoredForTheirAccountOnly) {
    own(game.uid(), Teal);
    own(game.uid(), Zahi);
    fetch();
    assetsManager().markNew(Teal);
    assetsManager().markNew(Teal);
    assetsManager().markNew(Crown);
    assetsManager().SeenAsset(Crown);
    EXPECT_THAT(assetsManager().newlyUnlockedAssets(), ElementsAre(Teal));
    in.reset();
    restart(game);
    in.emplace(game);
    game.connector().isOffline = true;
    accountSession().resumeSignIn();
    fetch();
    EXPECT_EQ(status(Teal), Owned);
    EXPECT_EQ(status(Zahi), Owned);
    EXPECT_EQ(status(Crown), Locked);

    game.connector().isOffline = false;
    wait(11);
    accountSession().signOutUser();
    EXPECT_EQ(status(Teal), Locked);
    wait(1);
    accountSession().playAsGuest({});
    wait(2);
    EXPECT_TRUE(assetsManager().isLoaded());
    EXPECT_EQ(status(Teal), ForSale);
    EXPECT_TRUE(assetsManager().newlyUnlockedAssets().empty());
}

TEST_F(AssetsTest, LatePurchaseIsPaidOnceAndShown) {
    auto purse = "default/Y/" + game.uid() + "/m/c";
    setServerValue(purse, 50000);
    wait(1);
    auto sold = purchase(Teal);
    waitWithoutServer(11);
    EXPECT_EQ(sold.count(), 1);
    EXPECT_FALSE(sold.last());
    EXPECT_THAT(*toasts, ElementsAre("Done_when_online"));
    EXPECT_EQ(status(Teal), ForSale);
    wait(15);
    EXPECT_EQ(status(Teal), Owned);
    EXPECT_THAT(*toasts, ElementsAre("Done_when_online", "Asset_purchased_succesfully"));
    EXPECT_EQ(serverValue(purse), 30000);

    EXPECT_FALSE(purchase(Teal).count());
    wait(1);
    EXPECT_EQ(toasts->back(), "ASSET is Already purchased");
    EXPECT_EQ(serverValue(purse), 30000);
    EXPECT_EQ(onlineStats().totalCoins, 30000);
}

TEST_F(AssetsTest, VideosUnlockAnAssetOfTheWelcomeWeek) {
    auto& events = app().make<FakeAnalytics>();
    setServerValue("system/assets/" + game.uid() + "/83", {{"s", 1}, {"vw", 58}});
    fetch();
    EXPECT_FALSE(purchase(Nick).count()) << "this asset can't be bought with coins";
    wait(1);
    EXPECT_EQ(assetsManager().GetAssetByID(Nick)->assetCost.watchedAds, 58);
    for (auto [watched, shown] : {std::pair{59, ForSale}, {59, Owned}}) {
        Replies<bool> counted;
        assetsManager().CountVideo(Nick, counted);
        wait(1);
        EXPECT_TRUE(counted.last());
        EXPECT_EQ(assetsManager().GetAssetByID(Nick)->assetCost.watchedAds, watched);
        EXPECT_EQ(status(Nick), shown);
    }
    EXPECT_THAT(events.events, testing::Contains(testing::HasSubstr("R5_purchase")));
}

TEST(AssetTerms, TellWhereAnAssetIsFound) {
    const std::pair<const char*, const char*> cases[] = {{"2", "find_in_france_chests"},
                                                         {"1,2,3,4", "find_in_singapure+_chests"},
                                                         {"-", "find_in_chests"},
                                                         {"7", "find_in_chests"}};
    for (auto& [rooms, term] : cases) EXPECT_EQ(AssetsManager::ReturnFinalTerm(rooms), term);
}

} // namespace
