#include "FakeAds.h"
#include "home/HomeWorld.h"
#include "server/account/OwnedAssets.h"
#include "server/numbers/AssetsData.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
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

struct StorePage : HomeWorld {
    struct Said : Object, Toasts {
        Said() { standIn<Toasts>(*this); }
        void ShowToast(const std::string& term, Text::Parameters, double) override { last = term; }
        std::string last;
    };
    struct Shop : Object, ShopRedirection {
        Shop() { standIn<ShopRedirection>(*this); }
        bool Show_ShopRedirection(Currency currency, int64_t amount) override {
            missing += (currency == Currency::Gems ? "gems " : "coins ") + std::to_string(amount);
            return true;
        }
        std::string missing;
    };
    std::string& toast = app().make<Said>().last;
    std::string& missing = app().make<Shop>().missing;

    StorePage() {
        Prefs::ActiveAssetStore = true;
        hub().isfirstSessionDone = false; // no daily popups
        enter();
    }
    AssetStoreUI& enter() {
        userPrefs().TabNumber = TabNumber::Strikers;
        visit(2);
        return page();
    }
    static AssetStoreUI& page() {
        return dynamic_cast<AssetStoreUI&>(*home().tabViewScroll.page(TabNumber::Strikers));
    }
    /// Changes the server's record of an item that the player owns or collects.
    void have(int id, Json part) {
        setServerValue("system/assets/" + game.uid() + "/" + std::to_string(id), std::move(part));
        assetsManager().GetUserAssetsData();
        wait(1);
    }
    /// Scrolls to the card of an item, and returns the card.
    AssetCard& card(int id) {
        page().MoveToIndex(assetsManager().GetAssetByID(id)->type);
        for (int rows = 0; rows < 10;
             ++rows, page().list.scroll.slide(page().list.scroll.value + 400), wait(0.5)) {
            wait(1.5);
            for (auto& group : page().list.rows)
                for (auto& card : group.assetCards)
                    if (group.shown() && card.shown() && card.offer.id == id) return card;
        }
        throw std::runtime_error("there is no card of " + std::to_string(id));
    }
    /// Returns the ids of the items on the visible cards and on the cards next to them, row by row.
    static std::vector<std::vector<int>> rows() {
        std::map<double, std::vector<int>> byPlace;
        for (auto& group : page().list.rows)
            for (auto& card : group.assetCards)
                if (group.shown() && card.shown()) byPlace[group.top].push_back(card.offer.id);
        std::vector<std::vector<int>> all;
        for (auto& [top, ids] : byPlace) all.push_back(ids);
        return all;
    }
    /// Returns the texts of all visible buttons and labels with which a card offers an item.
    static std::string offered(const AssetOffer& offer) {
        std::string all;
        for (auto [button, text] : {std::pair{&offer.purchase, &offer.price},
                                    {&offer.adsWatchBtn, &offer.totalAds},
                                    {&offer.iapBtn, &offer.iapAmountTxt},
                                    {&offer.use, &offer.useText}})
            if (button->shown()) all += text->text();
        if (offer.txtLocked.shown()) all += offer.txtLocked.term();
        if (offer.pieces.shown()) all += " " + offer.pieces.text();
        return all + (offer.inUse ? "worn" : "");
    }
};

// --- The list

TEST_F(StorePage, PageExistsOnlyIfTheStoreIsEnabled) {
    EXPECT_TRUE(home().hasPage(TabNumber::Strikers));
    Prefs::ActiveAssetStore = false;
    visit();
    EXPECT_FALSE(home().hasPage(TabNumber::Strikers));
    // At the first start, the home screen may open before the setting that enables the store arrives. Then
    // the store's page must be added later.
    Prefs::ActiveAssetStore = true;
    assetsManager().ClearMasterAssetData();
    EXPECT_TRUE(home().hasPage(TabNumber::Strikers));
}

TEST_F(StorePage, RowsHaveThreeAssetsWithTheUsedAssetFirst) {
    EXPECT_THAT(rows().front(), ElementsAre(73, 1, 2));
    server->change([&](Change& change) { OwnedAssets::grant(change, game.uid(), Casino); });
    have(Casino, {{"s", 2}});
    press(card(Casino).offer.use);
    EXPECT_THAT(rows().front(), ElementsAre(73, 1, 2)) << "the order changes only at the next visit";
    EXPECT_THAT(enter().list.rows[0].assetCards[0].offer.id, Casino);
    EXPECT_EQ(rows()[3].size(), 2u) << "the last row of eleven strikers";
}

TEST_F(StorePage, TabsFollowTheListAndScrollIt) {
    auto& store = page();
    EXPECT_EQ(store.activeType, AssetType::STRIKER);
    press(store.shelves[3].tab, 0.5);
    EXPECT_EQ(store.activeType, AssetType::AVATAR) << "the tab changes before the scrolling ends";
    wait(1);
    EXPECT_EQ(store.list.scroll.value, store.shelves[3].top);
    EXPECT_EQ(store.activeType, AssetType::AVATAR);
    store.list.scroll.slide(store.shelves[1].top + 10);
    EXPECT_EQ(store.activeType, AssetType::THEME);

    press(store.shelves[4].tab, 0.3);
    store.list.scroll.slide(200); // a touch stops the scrolling
    wait(1);
    EXPECT_EQ(store.list.scroll.value, 200);
    EXPECT_EQ(store.activeType, AssetType::STRIKER);
    // Scrolls through the list, and checks that every item appears in it.
    std::set<int> seen;
    for (double at = 0; at <= store.list.scroll.max; at += 300) {
        store.list.scroll.slide(at);
        wait(0.5);
        for (auto& row : rows()) seen.insert(row.begin(), row.end());
    }
    size_t all = 0;
    for (auto type : AssetTypes) all += assetsManager().GetAssetsByType(type).size();
    EXPECT_EQ(seen.size(), all);
}

TEST_F(StorePage, NewAssetsAreMarkedUntilSeen) {
    assetsManager().markNew(Nick);
    auto& store = enter();
    EXPECT_TRUE(store.shelves[3].isNew);
    EXPECT_FALSE(store.tab->glow) << "no mark on the open page's tab";
    EXPECT_FALSE(store.shelves[2].isNew);
    wait(5);
    EXPECT_THAT(assetsManager().newlyUnlockedAssets(), ElementsAre(Nick));
    auto& nick = card(Nick);
    for (int i = 0; i < 20 && !assetsManager().newlyUnlockedAssets().empty(); ++i) {
        store.list.scroll.slide(store.list.scroll.value + 100);
        wait(0.1);
    }
    EXPECT_TRUE(nick.isNew) << "the mark stays for a while";
    EXPECT_EQ(Prefs::NewlyAddedAssets.get(), "");
    wait(3);
    EXPECT_FALSE(nick.isNew || store.shelves[3].isNew || store.tab->glow);
}

// --- The cards and the popup of an asset

TEST_F(StorePage, CardShowsTheRightOffer) {
    app().make<FakeAds>();
    const struct {
        int id;
        Json has;
        std::string inStore, inShop;
    } cases[] = {
        {Casino, {{"s", 1}}, "15K", "find_in_chests 0/25"},
        {Sherwood, {{"cp", 7}}, "find_in_london+_chests 7/70", "find_in_london+_chests 7/70"},
        {Sherwood, {{"cp", 70}, {"s", 1}}, "270", "find_in_london+_chests 70/70"},
        {Sherwood, {{"s", 2}}, "Use", "Use"},
        {Nick, {{"s", 0}}, "find_in_welcome_week 0/1", "find_in_welcome_week 0/1"},
        {78, {}, "worn", "worn"},
    };
    AssetOffer inStore(home()), inShop(home(), AssetOffer::Seller::Shop);
    for (auto& c : cases) {
        if (!c.has.empty()) have(c.id, c.has);
        for (auto* offer : {&inStore, &inShop}) offer->Init(c.id, assetsManager().GetAssetByID(c.id)->type);
        EXPECT_EQ(offered(inStore), c.inStore) << c.id;
        EXPECT_EQ(offered(inShop), c.inShop) << c.id;
    }
}

TEST_F(StorePage, AssetsCannotBeUsedInTheShopDuringAMatch) {
    server->change([&](Change& change) { OwnedAssets::grant(change, game.uid(), Casino); });
    have(Casino, {{"s", 2}});
    app().scenes().load("Elsewhere");
    wait(1);
    auto& large = app().scenes().root()->make<AssetsPopup>(Casino, STRIKER, AssetOffer::Seller::Shop);
    wait(1);
    EXPECT_TRUE(large.offer.use.shown());
    EXPECT_FALSE(large.offer.use.press());
}

TEST_F(StorePage, AssetIsBoughtOnce) {
    auto& offer = card(Casino).offer;
    press(page().shelves[0].tab, 0.1);
    EXPECT_FALSE(offer.purchase.press()) << "the tap only stops the scrolling";
    wait(1);
    EXPECT_TRUE(offer.purchase.press());
    EXPECT_FALSE(offer.purchase.press()) << "a second tap";
    wait(1);
    EXPECT_EQ(home().topBar.coins.text(), "10K");
    EXPECT_TRUE(offer.fresh);
    press(card(Casino).card);
    auto& large = openScreen<AssetsPopup>().offer;
    press(large.use);
    EXPECT_FALSE(findScreen<AssetsPopup>());
    EXPECT_EQ(offered(card(Casino).offer), "worn");
    EXPECT_EQ(offered(card(73).offer), "Use");
    EXPECT_EQ(serverValue("default/Y/" + game.uid() + "/a/a0"), Casino);

    press(card(14).offer.purchase);
    EXPECT_EQ(missing, "coins 15000");
    EXPECT_EQ(offered(card(14).offer), "25K");
}

TEST_F(StorePage, ServerAllowsOnlyOwnedAssets) {
    for (bool isHis : {false, true}) {
        if (isHis) server->change([&](Change& change) { OwnedAssets::grant(change, game.uid(), Casino); });
        Replies<bool> isOn;
        assetsManager().UpdateSelectedAsset(Casino, STRIKER, isOn);
        wait(1);
        EXPECT_EQ(isOn.last(), isHis);
        EXPECT_EQ(serverValue("default/Y/" + game.uid() + "/a/a0") == Casino, isHis);
    }
}

TEST_F(StorePage, AssetOnSaleIsBoughtForMoney) {
    press(card(Zahi).card);
    auto& large = openScreen<AssetsPopup>().offer;
    press(large.iapBtn);
    press(openScreen<TestStorePage>().cancelBtn);
    EXPECT_EQ(offered(large), "$1.99");
    press(large.iapBtn);
    press(openScreen<TestStorePage>().buyBtn, 3);
    EXPECT_TRUE(large.fresh);
    EXPECT_EQ(offered(large), "Use");
}

TEST_F(StorePage, OnlyOneAssetPopupIsOpen) {
    press(card(Casino).card);
    auto& shop = app().scenes().root()->make<ShopPopup>(ShopPanel::Assets);
    wait(1);
    auto& panels = shop.shopui.allContentPanels;
    press(panels[panels.size() - 1].cards[0].card);
    EXPECT_EQ(
        std::ranges::count_if(app().screens(),
                              [](auto* screen) { return dynamic_cast<AssetsPopup*>(screen) != nullptr; }),
        1);
    EXPECT_NE(openScreen<AssetsPopup>().offer.id, Casino);
}

TEST_F(StorePage, VideosCountAfterThePageWasLeft) {
    dynamic_cast<Object&>(*find<Ads>()).destroy();
    data->assets->catalogue["1"].assetCost = {.type = "w", .value = 2};
    assetsManager().ClearMasterAssetData();
    assetsManager().GetAssetStoreData();
    wait(1);
    EXPECT_EQ(offered(card(Casino).offer), "NO_ADS_AVAILABLE") << "there are no adverts";
    auto& ads = app().make<FakeAds>();
    enter();
    auto& offer = card(Casino).offer;
    EXPECT_EQ(offered(offer), "×2");

    ads.loaded = false;
    press(offer.adsWatchBtn, 12);
    EXPECT_EQ(toast, "NO_ADS_AVAILABLE");
    EXPECT_FALSE(offer.adLoading.IsActive());
    ads.loaded = true;
    press(offer.adsWatchBtn, 0);
    ads.running(false);
    wait(1);
    EXPECT_EQ(offered(offer), "×2") << "a video that was closed early doesn't count";
    press(offer.adsWatchBtn, 0);
    visit();
    ads.running(true);
    wait(1);
    enter();
    EXPECT_EQ(offered(card(Casino).offer), "×1");
}

TEST_F(StorePage, UnknownAssetNeedsAnUpdate) {
    data->assets->catalogue["500"] = {.AssetName = "Newer", .type = STRIKER};
    assetsManager().ClearMasterAssetData();
    assetsManager().GetAssetStoreData();
    wait(1);
    press(card(500).card);
    EXPECT_EQ(toast, "Update_App_To_Use_Asset");
    EXPECT_FALSE(findScreen<AssetsPopup>());
}

TEST_F(StorePage, VideoCountsDespiteALostConnection) {
    dynamic_cast<Object&>(*find<Ads>()).destroy();
    data->assets->catalogue["1"].assetCost = {.type = "w", .value = 2};
    assetsManager().ClearMasterAssetData();
    assetsManager().GetAssetStoreData();
    wait(1);
    auto& ads = app().make<FakeAds>();
    enter();
    press(card(Casino).offer.adsWatchBtn, 0);
    game.connector().isOffline = true;
    wait(5);
    ads.running(true);
    wait(15);
    game.connector().isOffline = false;
    wait(30);
    enter();
    EXPECT_EQ(offered(card(Casino).offer), "×1");
}

} // namespace
