#include "FakeAds.h"
#include "backend/login/SignInWorld.h"
#include "duel/BadConnection.h"
#include "home/screen/MainMenuUI.h"
#include "rewards/chests/ChestPrefs.h"
#include "rewards/chests/SlotManager.h"
#include "rewards/chests/SlotPopup.h"
#include "server/Kill.h"
#include "server/numbers/RewardsData.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "store/assets/AssetsManager.h"
#include "time/Spans.h"

namespace {

using enum ChestSlotConfig::Status;

using Span::Minute;
constexpr const char* Found = "6"; ///< the asset that all chests in these tests contain

struct WithLinesToCut : SignInWorld {
    WithLinesToCut() {
        wrapConnection = [this](auto connection) {
            return std::make_unique<BadConnection>(std::move(connection), weather);
        };
    }
    BadConnection::Faults weather;
};

struct ChestWorld : WithLinesToCut {
    Game* game = &guest(true);
    std::optional<Game::In> in;

    struct Said : Object, Toasts {
        Said() { standIn<Toasts>(*this); }
        void ShowToast(const std::string& term, Text::Parameters, double) override { last = term; }
        std::string last;
    };
    Said* said = nullptr;

    ChestWorld() { comeHome(TabNumber::Chests); }

    /// Opens a page of the home screen, as after a match or at the start of the app.
    void comeHome(int page = TabNumber::Home) {
        if (!in) {
            in.emplace(*game);
            said = &app().make<Said>();
        }
        Prefs::ActiveAssetStore = true;
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(false);
        hub().isfirstSessionDone = false; // no daily popups
        userPrefs().TabNumber = page;
        app().scenes().load(SceneManager::maineMenuSceneName2);
        wait(0.2);
    }
    static MainMenuUI& home() { return openScreen<MainMenuUI>(); }
    static SlotManager& page() {
        return dynamic_cast<SlotManager&>(*home().tabViewScroll.page(TabNumber::Chests));
    }
    HomeSlot& slot(size_t place) { return page().Slots_List[place]; }

    /// Puts a chest into a slot, as if the player had won it in a match.
    void put(int place, const char* type, int number, ChestSlotConfig::Status status = Locked,
             int minutes = 0) {
        auto chest = data->rewards->chests.find(type)->config;
        chest.chestType = type;
        chest.betCountryname = "3";
        chest.number = number;
        chest.status = status;
        chest.unlockTime = utc + minutes * Minute;
        chest.rewards.pieces[Found] = {3, 3};
        setServerValue(own() + "/chests/" + std::to_string(place), recordJson(chest));
        chestSlots().GetSlotsData();
        wait(0.5);
    }
    std::string own() { return "system/chests/" + game->uid(); }
    bool isThere(int place) { return !serverValue(own() + "/chests/" + std::to_string(place)).is_null(); }
    int64_t have(const char* balance) {
        return serverValue("default/Y/" + game->uid() + "/m/" + balance).get<int64_t>();
    }
    int pieces() {
        auto all = serverValue("system/assets/" + game->uid() + "/" + Found);
        return all.is_null() ? 0 : all.value("cp", 0);
    }
    void kill() {
        in.reset();
        killGame(*this, *game);
        signIn(*game);
    }
    /// Taps until all cards of the open chest have been shown. Returns false if no chest is open.
    bool seeAll() {
        if (!findScreen<ChestRewardUI>()) return false;
        for (int taps = 0; findScreen<ChestRewardUI>() && taps < 100; ++taps) {
            for (auto* node : findScreen<ChestRewardUI>()->nodes())
                if (auto* button = dynamic_cast<Button*>(node)) {
                    button->press();
                    break;
                }
            wait(0.5);
        }
        EXPECT_FALSE(findScreen<ChestRewardUI>());
        return true;
    }
};

// --- The page with the slots

TEST_F(ChestWorld, ChestsAreAnnouncedWhileTheStoreIsDisabled) {
    EXPECT_FALSE(page().comingSoon.shown());
    put(0, "p", 1);
    Prefs::ActiveAssetStore = false;
    chestSlots().forget();
    app().scenes().load(SceneManager::maineMenuSceneName2);
    wait(1);
    EXPECT_TRUE(page().comingSoon.shown());
    EXPECT_TRUE(chestSlots().slots.empty());
}

TEST_F(ChestWorld, EachSlotOffersTheCurrentAction) {
    FakeAds& ads = app().make<FakeAds>();
    auto offers = [&] {
        std::string all;
        for (auto& one : page().Slots_List)
            all += (all.empty() ? "" : " ") + (one.chestButton.shown() ? one.buttonText.term() : "-");
        return all;
    };
    EXPECT_EQ(offers(), "- - -");
    put(0, "p", 1);
    put(2, "e", 2);
    EXPECT_EQ(offers(), "Unlock - Unlock");
    press(slot(0).chestButton, 5);
    EXPECT_EQ(offers(), "Skip_minutes - -");
    EXPECT_EQ(slot(0).timer.text(), "00h 59m");
    EXPECT_EQ(serverValue(own() + "/chests/0/s"), int(Unlocking));

    chestSlots().StartUnLock_Slot_Cloud(2);
    EXPECT_EQ(said->last, "chestwarn");
    wait(1);
    EXPECT_EQ(serverValue(own() + "/chests/2/s"), int(Locked));

    // Each video shortens the waiting time.
    for (int left : {1, 0}) {
        press(slot(0).chestButton, 0.5);
        ads.running(true);
        wait(1);
        EXPECT_EQ(serverValue(own() + "/chests/0/nv"), left);
    }
    EXPECT_EQ(slot(0).cuts, 2);
    EXPECT_EQ(offers(), "- - -");
    EXPECT_LT(chestSlots().RemainTime(*chestSlots().chestIn(0)), 60 * Minute);

    // The chest can be opened as soon as its waiting time is over. Then the waiting time of the next chest
    // can begin.
    utc += 60 * Minute;
    frame();
    EXPECT_EQ(offers(), "OPEN - Unlock");
}

TEST_F(ChestWorld, ChestsLoadAfterAReconnect) {
    put(0, "p", 1);
    auto away = std::move(server);
    ++weather.cuts;
    wait(20);
    chestSlots().forget();
    comeHome(TabNumber::Chests);
    wait(20);
    EXPECT_EQ(slot(0).slotStatus, HomeSlot::Status::Empty);
    server = std::move(away);
    wait(20);
    EXPECT_EQ(slot(0).slotStatus, HomeSlot::Status::Locked);

    // Meanwhile, the player has won a chest on another device, and has found pieces of an item there.
    setServerValue(own() + "/chests/1", serverValue(own() + "/chests/0"));
    setServerValue("system/assets/" + game->uid() + "/" + Found, {{"cp", 3}});
    ++weather.cuts;
    wait(5);
    EXPECT_EQ(slot(1).slotStatus, HomeSlot::Status::Locked);
    EXPECT_EQ(assetsManager().GetAssetByID(std::atoi(Found))->ownedPieces, 3);
}

TEST_F(ChestWorld, EmptySlotExplainsHowToWinChests) {
    press(slot(1).slot);
    EXPECT_EQ(said->last, "Play_live_matches_to_win_chests");
    put(0, "p", 1);
    said->last = "";
    press(slot(1).slot);
    EXPECT_EQ(said->last, "");
}

TEST_F(ChestWorld, TabShowsNewsUntilThePageIsOpened) {
    comeHome();
    auto told = [&] {
        auto& tab = *page().tab;
        return (tab.callout.shown() ? tab.callout.term() : "-") + (tab.glow ? " glow " : " ") +
               std::to_string(tab.count);
    };
    chestSlots().hasNewChest = true;
    EXPECT_EQ(told(), "- 0");
    put(0, "p", 1);
    EXPECT_EQ(told(), "x_chests_ready_to_unlock glow 0");
    put(1, "p", 2, Unlocking, 10);
    EXPECT_EQ(told(), hasRewardedVideos() ? "reduce_chect_unlock_time 0" : "- 0");
    put(2, "p", 3, Ready);
    EXPECT_EQ(told(), "x_chests_ready_to_Open glow 1");
    home().ShowPage(TabNumber::Chests);
    wait(1);
    EXPECT_EQ(told(), "- 1");
    home().ShowPage(TabNumber::Home);
    wait(1);
    EXPECT_EQ(told(), "- glow 1");
    put(0, "p", 4); // won in the next match
    EXPECT_EQ(told(), "x_chests_ready_to_Open glow 1");
    wait(9);
    EXPECT_EQ(told(), "x_chests_ready_to_Open glow 1");
}

TEST_F(ChestWorld, NewChestIsHighlightedUntilThePageIsLeft) {
    auto visit = [&] {
        home().ShowPage(TabNumber::Chests);
        wait(1);
        auto shine = std::string(slot(0).Shine ? "0" : "") + (slot(1).Shine ? "1" : "");
        home().ShowPage(TabNumber::Home);
        wait(1);
        return shine;
    };
    comeHome();
    put(0, "p", 1);
    EXPECT_EQ(visit(), "0");
    put(1, "p", 2);
    EXPECT_EQ(visit(), "1");
    comeHome();
    EXPECT_EQ(visit(), "");
}

// --- The popup of a chest

TEST_F(ChestWorld, GemsOpenAChestAndTheShopOffersMissingGems) {
    struct Shop : Object, ShopRedirection {
        Shop() { standIn<ShopRedirection>(*this); }
        bool Show_ShopRedirection(Currency, int64_t amount) override {
            missing = amount;
            return true;
        }
        int64_t missing = 0;
    };
    auto& shop = app().make<Shop>();
    put(1, "p", 1);
    int price = chestSlots().chestIn(1)->pricePurchase.value;
    auto setGems = [&](int amount) {
        setServerValue("default/Y/" + game->uid() + "/m/u", amount);
        wait(0.5);
    };
    setGems(price - 1);
    press(slot(1).slot, 0.5);
    press(openScreen<SlotPopup>().PurchaseBtn, 0.5);
    EXPECT_EQ(shop.missing, 1);
    EXPECT_EQ(chestSlots().chestIn(1)->status, Locked);
    setGems(price);
    press(openScreen<SlotPopup>().PurchaseBtn, 0.6);
    EXPECT_FALSE(findScreen<SlotPopup>());
    press(slot(1).chestButton, 1.5);
    seeAll();
    EXPECT_FALSE(isThere(1));
    EXPECT_EQ(pieces(), 3);
}

TEST_F(ChestWorld, PopupClosesWhenTheChestIsReady) {
    put(0, "gm", 1, Unlocking, 1);
    press(slot(0).slot, 5);
    auto& popup = openScreen<SlotPopup>();
    EXPECT_EQ(popup.BetName.term(), "City_London");
    EXPECT_EQ(popup.CoinGem.text(), "32000 - 42000");
    EXPECT_EQ(popup.finds[0].range.text(), "3");
    EXPECT_FALSE(popup.UnclockBtn.shown());
    EXPECT_THAT(popup.Opentime.text(), testing::StartsWith("00h 00m 5"));
    utc += Minute;
    wait(0.5);
    EXPECT_FALSE(findScreen<SlotPopup>());
    EXPECT_EQ(slot(0).slotStatus, HomeSlot::Status::Ready);
}

// --- Each chest is paid once and completely

/// The coins, gems and item pieces that the player had before the chest was opened.
struct Hoard {
    int64_t coins, gems;
    int pieces;
};

struct ChestOrdeal : ChestWorld, testing::WithParamInterface<int> {
    Hoard before{have("c"), have("u"), pieces()};

    void expectOnce() {
        auto brought = serverValue(own() + "/opened/0/brought");
        ASSERT_FALSE(brought.is_null());
        EXPECT_EQ(have("c") - before.coins, brought["coins"].get<int>());
        EXPECT_EQ(have("u") - before.gems, brought["gems"].get<int>());
        EXPECT_EQ(pieces() - before.pieces, 3);
        EXPECT_FALSE(isThere(0));
        EXPECT_FALSE(ChestSlots::pendingChest());
        EXPECT_EQ(slot(0).slotStatus, HomeSlot::Status::Empty);
        EXPECT_EQ(assetsManager().GetAssetByID(std::atoi(Found))->ownedPieces, pieces());
    }
};

/// The test interrupts the app after this number of frames: before, during or after its request to the
/// server.
INSTANTIATE_TEST_SUITE_P(Moments, ChestOrdeal, testing::Values(1, 10, 20, 21, 22, 23, 24, 26, 31, 51));

TEST_P(ChestOrdeal, ChestIsPaidOnceAfterAKill) {
    put(0, "e", 1, Ready);
    press(slot(0).chestButton, 0);
    for (int frames = 0; frames < GetParam(); ++frames) frame();
    kill();
    comeHome(TabNumber::Chests);
    wait(2);
    if (!findScreen<ChestRewardUI>() && isThere(0)) press(slot(0).chestButton, 2); // the claim wasn't sent
    seeAll();
    expectOnce();
    comeHome(TabNumber::Chests);
    wait(2);
    EXPECT_FALSE(findScreen<ChestRewardUI>()) << "all cards were already shown";
    EXPECT_EQ(page().tab->count, 0);
}

TEST_P(ChestOrdeal, ChestIsPaidOnceDespiteTapsAndLostConnections) {
    put(0, "e", 1, Ready);
    for (int frames = 0; frames < GetParam(); ++frames) {
        slot(0).chestButton.press();
        slot(0).slot.press();
        frame();
    }
    ++weather.cuts;
    wait(0.3);
    ++weather.cuts;
    wait(12);
    seeAll();
    comeHome(TabNumber::Chests);
    wait(2);
    if (!findScreen<ChestRewardUI>() && isThere(0)) press(slot(0).chestButton, 2);
    seeAll();
    expectOnce();
}

TEST_F(ChestWorld, NextChestOpensOnlyAfterAllCardsWereShown) {
    put(0, "e", 1, Ready);
    put(1, "p", 2, Ready);
    press(slot(0).chestButton, 1.5);
    kill();
    comeHome(TabNumber::Chests);
    press(slot(1).chestButton, 0.2);
    EXPECT_EQ(ChestSlots::pendingChest()->slot, 0);
    EXPECT_TRUE(seeAll());
    EXPECT_TRUE(isThere(1));
    press(slot(1).chestButton, 1.5);
    EXPECT_TRUE(seeAll());
    EXPECT_FALSE(isThere(1));
}

TEST_F(ChestWorld, TwoDevicesShowTheSameChestAndItIsPaidOnce) {
    auto* first = game;
    auto& second = signedInPlayer(Asha);
    logIn(Asha);
    choose(true);
    ASSERT_EQ(first->uid(), second.uid());
    put(0, "e", 1, Ready);
    auto coins = have("c");
    in.reset();
    {
        Game::In other(second);
        chestSlots().GetSlotsData();
        wait(1);
        ASSERT_EQ(chestSlots().chestIn(0)->status, Ready);
    }
    Replies<std::optional<OpenedChest>> heard[2];
    for (auto* device : {first, &second}) {
        Game::In on(*device);
        chestSlots().ClaimChest_Cloud({0, 1, "e"}, heard[device != first]);
    }
    wait(1);
    for (auto& one : heard) {
        ASSERT_TRUE(one.last());
        EXPECT_EQ(one.last()->coins, have("c") - coins);
        EXPECT_EQ(one.last()->assets.find(Found)->gainedPieces, 3);
    }
    EXPECT_EQ(pieces(), 3);
}

TEST_F(ChestWorld, WatchedVideoCountsOnceAfterAKill) {
    for (int frames : {0, 1, 2, 4}) {
        put(0, "p", 10 + frames, Unlocking, 170);
        chestSlots().ReduceSlotTime_Cloud(0);
        for (int i = 0; i < frames; ++i) frame();
        kill();
        comeHome();
        wait(2);
        EXPECT_EQ(serverValue(own() + "/chests/0/nv"), 1) << frames;
        EXPECT_EQ(chestSlots().chestIn(0)->num_video, 1);
    }
}

} // namespace
