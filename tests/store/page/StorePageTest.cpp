#include "FakeAds.h"
#include "RecordedToasts.h"
#include "home/HomeWorld.h"
#include "server/account/OwnedAssets.h"
#include "server/numbers/AssetsData.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/UserPrefs.h"
#include "store/SomeAssets.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetStoreUI.h"
#include "store/page/AssetsPopup.h"
#include "store/purchases/TestStorePage.h"
#include "store/shop/ShopPopup.h"

using testing::ElementsAre;

namespace {

using enum AssetType;

using namespace SomeAssets;

/// Fixture with a guest who looks at the home screen's page with all items.
struct StorePage : HomeWorld {
    using Currency = ShopRedirection::Currency;

    /// Records each amount that the player lacks to buy something.
    struct MissingMoney : Object, ShopRedirection {
        MissingMoney() { replaceService<ShopRedirection>(*this); }
        bool Show_ShopRedirection(Currency currency, int64_t amount) override {
            amounts.emplace_back(currency, amount);
            return true;
        }
        std::vector<std::pair<Currency, int64_t>> amounts;
    };
    RecordedToasts& toasts = app().make<RecordedToasts>();
    MissingMoney& missing = app().make<MissingMoney>();

    StorePage() {
        Prefs::ActiveAssetStore = true;
        hub().isfirstSessionDone = false; // no daily popups
        openStorePage();
    }
    /// Opens the page again, as if the player came back from another scene.
    AssetStoreUI& openStorePage() {
        userPrefs().TabNumber = TabNumber::Strikers;
        openHome(2);
        return page();
    }
    static AssetStoreUI& page() {
        return dynamic_cast<AssetStoreUI&>(*home().tabViewScroll.page(TabNumber::Strikers));
    }
    static AssetStoreUI::Shelf& shelf(AssetType type) { return page().shelves[size_t(type)]; }

    void setProgress(int item, const OwnedAssets::Progress& progress) {
        setServerValue("system/assets/" + game.uid() + "/" + std::to_string(item), recordJson(progress));
        assetsManager().GetUserAssetsData();
        wait(1);
    }
    void giveToPlayer(int item) {
        server->change([&](Change& change) { OwnedAssets::grant(change, game.uid(), item); });
        assetsManager().GetUserAssetsData();
        wait(1);
    }
    Json strikerOnServer() { return serverValue("default/Y/" + game.uid() + "/a/a0"); }
    /// Changes the server's catalogue, and loads it again, as at the next start.
    void changeCatalogue(int item, const AssetConfig& config) {
        data->assets->catalogue[std::to_string(item)] = config;
        assetsManager().ClearMasterAssetData();
        assetsManager().GetAssetStoreData();
        wait(1);
    }
    void setPriceInVideos(int item, int videos) {
        auto config = data->assets->catalogue[std::to_string(item)];
        config.assetCost = {.type = "w", .value = videos};
        changeCatalogue(item, config);
    }

    /// Scrolls to the card of an item, and returns the card.
    AssetCard& card(int item) {
        page().MoveToIndex(assetsManager().GetAssetByID(item)->type);
        for (int rows = 0; rows < 10;
             ++rows, page().list.scroll.slide(page().list.scroll.value + 400), wait(0.5)) {
            wait(1.5);
            for (auto& group : page().list.rows)
                for (auto& card : group.assetCards)
                    if (group.shown() && card.shown() && card.offer.id == item) return card;
        }
        throw std::runtime_error("there is no card of " + std::to_string(item));
    }
    /// Returns the items on the visible cards and on the cards next to them, row by row.
    static std::vector<std::vector<int>> itemRows() {
        std::map<double, std::vector<int>> byPlace;
        for (auto& group : page().list.rows)
            for (auto& card : group.assetCards)
                if (group.shown() && card.shown()) byPlace[group.top].push_back(card.offer.id);
        std::vector<std::vector<int>> all;
        for (auto& [top, items] : byPlace) all.push_back(items);
        return all;
    }
    /// Returns the text on the button of an offer, such as the price or "Use". If there is no button, returns
    /// the key of the text that says where to find the item, and the number of its pieces.
    static std::string textOf(const AssetOffer& offer) {
        std::string all;
        for (auto [button, text] : {std::pair{&offer.purchase, &offer.price},
                                    {&offer.adsWatchBtn, &offer.totalAds},
                                    {&offer.iapBtn, &offer.iapAmountTxt},
                                    {&offer.use, &offer.useText}})
            if (button->shown()) all += text->text();
        if (offer.txtLocked.shown()) all += offer.txtLocked.term();
        if (offer.pieces.shown()) all += " " + offer.pieces.text();
        return all + (offer.inUse ? "in use" : "");
    }
};

// --- The list

TEST_F(StorePage, PageExistsOnlyIfTheStoreIsEnabled) {
    EXPECT_TRUE(home().hasPage(TabNumber::Strikers));
    Prefs::ActiveAssetStore = false;
    openHome();
    EXPECT_FALSE(home().hasPage(TabNumber::Strikers));
    // At the first start, the home screen may open before the setting that enables the store arrives. Then
    // the store's page must be added later.
    Prefs::ActiveAssetStore = true;
    assetsManager().ClearMasterAssetData(); // also tells the home screen about the change
    EXPECT_TRUE(home().hasPage(TabNumber::Strikers));
}

TEST_F(StorePage, RowsHaveThreeItemsWithTheUsedItemFirst) {
    EXPECT_THAT(itemRows().front(), ElementsAre(DefaultStriker, Casino, Maze));
    giveToPlayer(Casino);
    press(card(Casino).offer.use);
    EXPECT_THAT(itemRows().front(), ElementsAre(DefaultStriker, Casino, Maze))
        << "the order changes only at the next visit";
    openStorePage();
    EXPECT_EQ(itemRows().front().front(), Casino);
    EXPECT_EQ(itemRows()[3].size(), 2u) << "the fourth and last row of eleven strikers";
}

TEST_F(StorePage, TabsFollowTheListAndScrollIt) {
    auto& store = page();
    auto& scroll = store.list.scroll;
    EXPECT_EQ(store.activeType, STRIKER);
    press(shelf(AVATAR).tab, 0.5);
    EXPECT_EQ(store.activeType, AVATAR) << "the tab changes before the scrolling ends";
    wait(1);
    EXPECT_EQ(scroll.value, shelf(AVATAR).top);
    EXPECT_EQ(store.activeType, AVATAR);
    scroll.slide(shelf(THEME).top + 10);
    EXPECT_EQ(store.activeType, THEME);

    // A touch stops the scrolling that a tab has started.
    press(shelf(FRAME).tab, 0.3);
    const double touched = 200; // a position in the shelf of the strikers
    scroll.slide(touched);
    wait(1);
    EXPECT_EQ(scroll.value, touched);
    EXPECT_EQ(store.activeType, STRIKER);

    // Scrolls through the list, and checks that every item appears in it.
    std::set<int> seen;
    for (double position = 0; position <= scroll.max; position += 300) {
        scroll.slide(position);
        wait(0.5);
        for (auto& row : itemRows()) seen.insert(row.begin(), row.end());
    }
    size_t itemsInCatalogue = 0;
    for (auto type : AssetTypes) itemsInCatalogue += assetsManager().GetAssetsByType(type).size();
    EXPECT_EQ(seen.size(), itemsInCatalogue);
}

TEST_F(StorePage, NewItemsAreMarkedUntilSeen) {
    assetsManager().markNew(Nick); // an avatar
    auto& store = openStorePage();
    EXPECT_TRUE(shelf(AVATAR).isNew);
    EXPECT_FALSE(shelf(PUCK).isNew);
    EXPECT_FALSE(store.tab->glow) << "no mark on the open page's tab";
    wait(5);
    EXPECT_THAT(assetsManager().newlyUnlockedAssets(), ElementsAre(Nick)) << "it is further down the list";

    auto& cardOfNick = card(Nick);
    for (int i = 0; i < 20 && !assetsManager().newlyUnlockedAssets().empty(); ++i) {
        store.list.scroll.slide(store.list.scroll.value + 100);
        wait(0.1);
    }
    EXPECT_TRUE(cardOfNick.isNew) << "the mark stays for a while";
    EXPECT_EQ(Prefs::NewlyAddedAssets.get(), "");
    wait(3);
    EXPECT_FALSE(cardOfNick.isNew || shelf(AVATAR).isNew || store.tab->glow);
}

// --- The cards and the popup of an item

// The item store sells items for coins, gems and videos. The shop sells items only for money, so for all
// others it says where to find them, and how many of their pieces the player has.
TEST_F(StorePage, CardShowsPriceOrWhereToFindTheItem) {
    app().make<FakeAds>();
    const struct {
        int item;
        OwnedAssets::Progress progress;
        std::string inStore, inShop;
    } cases[] = {
        {Casino, {.status = AssetConfig::ForSale}, "15K", "find_in_chests 0/25"},
        {Sherwood, {.pieces = 7}, "find_in_london+_chests 7/70", "find_in_london+_chests 7/70"},
        {Sherwood, {.pieces = 70, .status = AssetConfig::ForSale}, "270", "find_in_london+_chests 70/70"},
        {Sherwood, {.status = AssetConfig::Bought}, "Use", "Use"},
        {Nick, {}, "find_in_welcome_week 0/1", "find_in_welcome_week 0/1"},
        {DefaultAvatar, {}, "in use", "in use"},
    };
    AssetOffer inStore(home()), inShop(home(), AssetOffer::Seller::Shop);
    for (auto& c : cases) {
        setProgress(c.item, c.progress);
        for (auto* offer : {&inStore, &inShop})
            offer->Init(c.item, assetsManager().GetAssetByID(c.item)->type);
        EXPECT_EQ(textOf(inStore), c.inStore) << c.item;
        EXPECT_EQ(textOf(inShop), c.inShop) << c.item;
    }
}

TEST_F(StorePage, ItemsCannotBeUsedInTheShopDuringAMatch) {
    giveToPlayer(Casino);
    app().scenes().load("Elsewhere"); // the shop opens like this over a match
    wait(1);
    auto& popup = app().scenes().root()->make<AssetsPopup>(Casino, STRIKER, AssetOffer::Seller::Shop);
    wait(1);
    EXPECT_TRUE(popup.offer.use.shown());
    EXPECT_FALSE(popup.offer.use.press()) << "a match keeps its items";
}

TEST_F(StorePage, ItemIsBoughtOnceAndThenUsed) {
    auto& offer = card(Casino).offer;
    press(shelf(STRIKER).tab, 0.1);
    EXPECT_FALSE(offer.purchase.press()) << "the tap only stops the scrolling";
    wait(1);
    EXPECT_TRUE(offer.purchase.press());
    EXPECT_FALSE(offer.purchase.press()) << "a second tap";
    wait(1);
    EXPECT_EQ(home().topBar.coins.text(), "10K") << "25,000 at first, and 15,000 for the item";
    EXPECT_TRUE(offer.fresh);

    press(card(Casino).card);
    press(openScreen<AssetsPopup>().offer.use);
    EXPECT_FALSE(findScreen<AssetsPopup>());
    EXPECT_EQ(textOf(card(Casino).offer), "in use");
    EXPECT_EQ(textOf(card(DefaultStriker).offer), "Use");
    EXPECT_EQ(strikerOnServer(), Casino);

    // The player has only 10,000 coins left for an item that costs 25,000.
    press(card(Aina).offer.purchase);
    EXPECT_THAT(missing.amounts, ElementsAre(std::pair(Currency::Coins, 25000 - 10000)));
    EXPECT_EQ(textOf(card(Aina).offer), "25K");
}

TEST_F(StorePage, ServerAllowsOnlyOwnedItems) {
    for (bool isOwned : {false, true}) {
        if (isOwned) giveToPlayer(Casino);
        Replies<bool> isEquipped;
        assetsManager().UpdateSelectedAsset(Casino, STRIKER, isEquipped);
        wait(1);
        EXPECT_EQ(isEquipped.last(), isOwned);
        EXPECT_EQ(strikerOnServer() == Casino, isOwned);
    }
}

TEST_F(StorePage, ItemOnSaleIsBoughtForMoney) {
    press(card(Zahi).card);
    auto& offer = openScreen<AssetsPopup>().offer;
    press(offer.iapBtn);
    press(openScreen<TestStorePage>().cancelBtn);
    EXPECT_EQ(textOf(offer), "$1.99");
    press(offer.iapBtn);
    press(openScreen<TestStorePage>().buyBtn, 3);
    EXPECT_TRUE(offer.fresh);
    EXPECT_EQ(textOf(offer), "Use");
}

TEST_F(StorePage, OnlyOneItemPopupIsOpen) {
    press(card(Casino).card);
    auto& shop = app().scenes().root()->make<ShopPopup>(ShopPanel::Assets);
    wait(1);
    auto& itemsInShop = shop.shopui.allContentPanels[shop.shopui.allContentPanels.size() - 1];
    press(itemsInShop.cards[0].card);
    auto isItemPopup = [](auto* screen) { return dynamic_cast<AssetsPopup*>(screen) != nullptr; };
    EXPECT_EQ(std::ranges::count_if(app().screens(), isItemPopup), 1);
    EXPECT_NE(openScreen<AssetsPopup>().offer.id, Casino);
}

// --- Items that cost videos

TEST_F(StorePage, VideosCountAfterThePageWasLeft) {
    removeService<Ads>();
    setPriceInVideos(Casino, 2);
    EXPECT_EQ(textOf(card(Casino).offer), "NO_ADS_AVAILABLE") << "this device has no adverts";
    auto& ads = app().make<FakeAds>();
    openStorePage();
    auto& offer = card(Casino).offer;
    EXPECT_EQ(textOf(offer), "×2") << "the number of videos that are still needed";

    ads.loaded = false;
    press(offer.adsWatchBtn, 12);
    EXPECT_EQ(toasts.last(), "NO_ADS_AVAILABLE");
    EXPECT_FALSE(offer.adLoading.IsActive());

    ads.loaded = true;
    press(offer.adsWatchBtn, 0);
    ads.endVideo(/*isWatchedToTheEnd=*/false);
    wait(1);
    EXPECT_EQ(textOf(offer), "×2") << "a video that was closed early doesn't count";
    press(offer.adsWatchBtn, 0);
    openHome(); // closes the page during the video
    ads.endVideo(/*isWatchedToTheEnd=*/true);
    wait(1);
    openStorePage();
    EXPECT_EQ(textOf(card(Casino).offer), "×1");
}

TEST_F(StorePage, VideoCountsDespiteALostConnection) {
    setPriceInVideos(Casino, 2);
    auto& ads = app().make<FakeAds>();
    openStorePage();
    press(card(Casino).offer.adsWatchBtn, 0);
    game.connector().isOffline = true;
    wait(5);
    ads.endVideo(/*isWatchedToTheEnd=*/true);
    wait(15);
    game.connector().isOffline = false;
    wait(30);
    openStorePage();
    EXPECT_EQ(textOf(card(Casino).offer), "×1");
}

TEST_F(StorePage, ItemOfANewerVersionNeedsAnUpdate) {
    const int newItem = 500; // this version of the app has no images for it
    changeCatalogue(newItem, {.AssetName = "Newer", .type = STRIKER});
    press(card(newItem).card);
    EXPECT_EQ(toasts.last(), "Update_App_To_Use_Asset");
    EXPECT_FALSE(findScreen<AssetsPopup>());
}

} // namespace
