#include "FakeAds.h"
#include "RecordedToasts.h"
#include "backend/login/SignInWorld.h"
#include "home/screen/MainMenuUI.h"
#include "rewards/chests/ChestPrefs.h"
#include "rewards/chests/SlotManager.h"
#include "rewards/chests/SlotPopup.h"
#include "server/Kill.h"
#include "server/numbers/RewardsData.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "store/assets/AssetsManager.h"
#include "time/Spans.h"

namespace {

using enum ChestSlotConfig::Status;

using Span::Minute;
using testing::ElementsAre, testing::IsEmpty;

constexpr const char *Pro = "p", *Elite = "e", *GrandMaster = "gm"; ///< kinds of chests
constexpr const char* London = "3"; ///< the city in which all chests of these tests were won

/// Each chest of these tests contains three pieces of this item.
constexpr int Item = 6, PiecesInChest = 3;

struct WorldWithBadConnections : SignInWorld {
    void cutConnections() {
        for (auto& device : games) ++device.network.cuts;
    }
};

/// A guest who looks at the home screen's page with the three slots for chests.
struct ChestsTest : WorldWithBadConnections {
    Game* game = &guest(StoresData);
    std::optional<Game::In> in;

    RecordedToasts* toasts = nullptr;

    ChestsTest() { openHome(TabNumber::Chests); }

    /// Opens a page of the home screen, as after a match or at the start of the app.
    void openHome(int page = TabNumber::Home) {
        if (!in) {
            in.emplace(*game);
            toasts = &app().make<RecordedToasts>();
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
    static SlotManager& chestsPage() {
        return dynamic_cast<SlotManager&>(*home().tabViewScroll.page(TabNumber::Chests));
    }
    HomeSlot& slot(size_t number) { return chestsPage().Slots_List[number]; }

    struct WonChest {
        int slot = 0;
        const char* kind = Pro;
        ChestSlotConfig::Status status = Locked;
        int minutesLeft = 0; ///< until the chest is unlocked
    };
    /// Puts a chest into a slot, as if the player had won it in a match.
    void addChest(const WonChest& won) {
        auto chest = data->rewards->chests.find(won.kind)->config;
        chest.chestType = won.kind;
        chest.betCountryname = London;
        chest.number = ++lastChestNumber;
        chest.status = won.status;
        chest.unlockTime = utc + won.minutesLeft * Minute;
        chest.rewards.pieces[std::to_string(Item)] = {PiecesInChest, PiecesInChest};
        setServerValue(recordOf(won.slot), recordJson(chest));
        chestSlots().GetSlotsData();
        wait(0.5);
    }
    int lastChestNumber = 0;

    std::string recordOf(int slot) {
        return "system/chests/" + game->uid() + "/chests/" + std::to_string(slot);
    }
    bool isOnServer(int slot) { return !serverValue(recordOf(slot)).is_null(); }
    Json statusOnServer(int slot) { return serverValue(recordOf(slot) + "/s"); }
    /// Returns how many videos can still shorten the unlocking.
    Json videosLeftOnServer(int slot) { return serverValue(recordOf(slot) + "/nv"); }
    int64_t coins() { return coinsOnServer(game->uid()); }
    int64_t gems() { return gemsOnServer(game->uid()); }
    void setGems(int amount) {
        setGemsOnServer(game->uid(), amount);
        wait(0.5);
    }
    std::string recordOfItem() { return "system/assets/" + game->uid() + "/" + std::to_string(Item); }
    void setOwnedPieces(int pieces) {
        setServerValue(recordOfItem(), {{"cp", pieces}});
        setServerValue("default/Y/" + game->uid() + "/P/ic", 1000 + pieces); // the server counts each change
    }
    int ownedPieces() {
        auto item = serverValue(recordOfItem());
        return item.is_null() ? 0 : item.value("cp", 0);
    }
    static int ownedPiecesInApp() { return assetsManager().GetAssetByID(Item)->ownedPieces; }

    void killAndRestart() {
        in.reset();
        killGame(*this, *game);
        signIn(*game);
    }
    /// Presses the button of a chest that is ready, and waits until the chest's screen is open.
    void openChest(size_t inSlot) { press(slot(inSlot).chestButton, 1.5); }
    /// Taps until all cards of the open chest have been shown. Returns false if no chest is open.
    bool showAllCards() {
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

TEST_F(ChestsTest, PageSaysComingSoonWhileTheItemStoreIsDisabled) {
    EXPECT_FALSE(chestsPage().comingSoon.shown());
    addChest({.slot = 0});

    Prefs::ActiveAssetStore = false; // chests contain pieces of the store's items
    chestSlots().forget();
    app().scenes().load(SceneManager::maineMenuSceneName2);
    wait(1);
    EXPECT_TRUE(chestsPage().comingSoon.shown());
    EXPECT_TRUE(chestSlots().slots.empty()) << "the app must not load the chests again";
}

TEST_F(ChestsTest, EachSlotHasAButtonForTheNextStep) {
    FakeAds& ads = app().make<FakeAds>();
    const std::string NoButton = "no button";
    auto buttons = [&] {
        std::vector<std::string> texts;
        for (auto& slot : chestsPage().Slots_List)
            texts.push_back(slot.chestButton.shown() ? slot.buttonText.term() : NoButton);
        return texts;
    };
    EXPECT_THAT(buttons(), ElementsAre(NoButton, NoButton, NoButton));
    addChest({.slot = 0, .kind = Pro});
    addChest({.slot = 2, .kind = Elite});
    EXPECT_THAT(buttons(), ElementsAre("Unlock", NoButton, "Unlock"));

    // Only one chest can be unlocked at a time.
    press(slot(0).chestButton, 5);
    EXPECT_THAT(buttons(), ElementsAre("Skip_minutes", NoButton, NoButton)) << "a video saves minutes";
    EXPECT_EQ(slot(0).timer.text(), "00h 59m") << "this kind of chest takes an hour";
    EXPECT_EQ(statusOnServer(0), int(Unlocking));
    chestSlots().StartUnLock_Slot_Cloud(2);
    EXPECT_EQ(toasts->last(), "chestwarn") << "the player is told that another chest is being unlocked";
    wait(1);
    EXPECT_EQ(statusOnServer(2), int(Locked));

    // Two videos can shorten the waiting time.
    for (int videosLeft : {1, 0}) {
        press(slot(0).chestButton, 0.5);
        ads.endVideo(/*isWatchedToTheEnd=*/true);
        wait(1);
        EXPECT_EQ(videosLeftOnServer(0), videosLeft);
    }
    EXPECT_EQ(slot(0).cuts, 2) << "the screen shows an animation for each video";
    EXPECT_THAT(buttons(), ElementsAre(NoButton, NoButton, NoButton)) << "no video is left";
    EXPECT_EQ(slot(0).timer.text(), "00h 19m") << "each video has saved 20 minutes";

    // The chest can be opened as soon as its waiting time is over. Then the waiting time of the next chest
    // can begin.
    utc += 20 * Minute;
    frame();
    EXPECT_THAT(buttons(), ElementsAre("OPEN", NoButton, "Unlock"));
}

TEST_F(ChestsTest, ChestsLoadAfterAReconnect) {
    addChest({.slot = 0});

    // The server can't be reached when the page opens.
    auto stoppedServer = std::move(server);
    cutConnections();
    wait(20);
    chestSlots().forget();
    openHome(TabNumber::Chests);
    wait(20);
    EXPECT_EQ(slot(0).slotStatus, HomeSlot::Status::Empty);

    server = std::move(stoppedServer);
    wait(20);
    EXPECT_EQ(slot(0).slotStatus, HomeSlot::Status::Locked);

    // Meanwhile, the player has won a chest on another device, and has found pieces of an item there.
    setServerValue(recordOf(1), serverValue(recordOf(0)));
    setOwnedPieces(3);
    cutConnections();
    wait(5);
    EXPECT_EQ(slot(1).slotStatus, HomeSlot::Status::Locked);
    EXPECT_EQ(ownedPiecesInApp(), 3);
}

TEST_F(ChestsTest, EmptySlotExplainsHowToWinChestsIfThereAreNone) {
    press(slot(1).slot);
    EXPECT_EQ(toasts->last(), "Play_live_matches_to_win_chests");

    addChest({.slot = 0});
    toasts->all.clear();
    press(slot(1).slot);
    EXPECT_EQ(toasts->last(), "") << "the player knows it already";
}

// The tab glows while another page is open and a chest can be opened or unlocked. Only one chest can be
// unlocked at a time. After a new chest, a callout also names the next step: open, unlock, or shorten the
// waiting time.
TEST_F(ChestsTest, TabShowsNewsUntilThePageIsOpened) {
    openHome();
    // Returns what the tab of the page shows: a callout (its text key), a glow, and how many chests can be
    // opened.
    auto tabNews = [&] {
        auto& tab = *chestsPage().tab;
        return (tab.callout.shown() ? tab.callout.term() : "no callout") + (tab.glow ? ", glow" : "") + ", " +
               std::to_string(tab.count) + " to open";
    };
    chestSlots().hasNewChest = true;
    EXPECT_EQ(tabNews(), "no callout, 0 to open");
    addChest({.slot = 0, .status = Locked});
    EXPECT_EQ(tabNews(), "x_chests_ready_to_unlock, glow, 0 to open");
    addChest({.slot = 1, .status = Unlocking, .minutesLeft = 10});
    EXPECT_EQ(tabNews(),
              hasRewardedVideos() ? "reduce_chect_unlock_time, 0 to open" : "no callout, 0 to open");
    addChest({.slot = 2, .status = Ready});
    EXPECT_EQ(tabNews(), "x_chests_ready_to_Open, glow, 1 to open");

    home().ShowPage(TabNumber::Chests);
    wait(1);
    EXPECT_EQ(tabNews(), "no callout, 1 to open");
    home().ShowPage(TabNumber::Home);
    wait(1);
    EXPECT_EQ(tabNews(), "no callout, glow, 1 to open") << "the player has seen the new chests";

    addChest({.slot = 0, .status = Locked}); // won in the next match
    EXPECT_EQ(tabNews(), "x_chests_ready_to_Open, glow, 1 to open");
    wait(9);
    EXPECT_EQ(tabNews(), "x_chests_ready_to_Open, glow, 1 to open") << "the callout stays";
}

TEST_F(ChestsTest, NewChestIsHighlightedUntilThePageIsLeft) {
    auto highlightedSlotsDuringAVisit = [&] {
        home().ShowPage(TabNumber::Chests);
        wait(1);
        std::vector<int> highlighted;
        for (int number : {0, 1})
            if (slot(size_t(number)).Shine) highlighted.push_back(number);
        home().ShowPage(TabNumber::Home);
        wait(1);
        return highlighted;
    };
    openHome();
    addChest({.slot = 0});
    EXPECT_THAT(highlightedSlotsDuringAVisit(), ElementsAre(0));
    addChest({.slot = 1});
    EXPECT_THAT(highlightedSlotsDuringAVisit(), ElementsAre(1));
    openHome();
    EXPECT_THAT(highlightedSlotsDuringAVisit(), IsEmpty()) << "the player has seen both chests";
}

// --- The popup of a chest

TEST_F(ChestsTest, GemsUnlockAChestAndTheShopOffersMissingGems) {
    struct FakeShop : Object, ShopRedirection {
        FakeShop() { replaceService<ShopRedirection>(*this); }
        bool Show_ShopRedirection(Currency, int64_t amount) override {
            missingGems = amount;
            return true;
        }
        int64_t missingGems = 0;
    };
    auto& shop = app().make<FakeShop>();
    addChest({.slot = 1});
    int price = chestSlots().chestIn(1)->pricePurchase.value;

    setGems(price - 1);
    press(slot(1).slot, 0.5);
    press(openScreen<SlotPopup>().PurchaseBtn, 0.5);
    EXPECT_EQ(shop.missingGems, 1) << "the player has one gem less than the price";
    EXPECT_EQ(chestSlots().chestIn(1)->status, Locked);

    setGems(price);
    press(openScreen<SlotPopup>().PurchaseBtn, 0.6);
    EXPECT_FALSE(findScreen<SlotPopup>());
    openChest(1);
    showAllCards();
    EXPECT_FALSE(isOnServer(1));
    EXPECT_EQ(ownedPieces(), PiecesInChest);
}

TEST_F(ChestsTest, PopupDescribesTheChestAndClosesWhenItIsReady) {
    addChest({.slot = 0, .kind = GrandMaster, .status = Unlocking, .minutesLeft = 1});
    press(slot(0).slot, 5);
    auto& popup = openScreen<SlotPopup>();
    EXPECT_EQ(popup.BetName.term(), "City_London") << "where the player has won the chest";
    EXPECT_EQ(popup.CoinGem.text(), "32000 - 42000") << "the coins that rewards.json sets for this kind";
    EXPECT_EQ(popup.finds[0].range.text(), std::to_string(PiecesInChest));
    EXPECT_FALSE(popup.UnclockBtn.shown()) << "the chest is being unlocked already";
    EXPECT_THAT(popup.Opentime.text(), testing::StartsWith("00h 00m 5")) << "50 to 59 seconds are left";

    utc += Minute;
    wait(0.5);
    EXPECT_FALSE(findScreen<SlotPopup>());
    EXPECT_EQ(slot(0).slotStatus, HomeSlot::Status::Ready);
}

// --- Each chest is paid once and completely

struct InterruptedChestTest : ChestsTest, testing::WithParamInterface<int> {
    const int64_t coinsBefore = coins(), gemsBefore = gems();
    const int piecesBefore = ownedPieces();

    /// Checks that the player has got the contents of the chest in slot 0 once, and that the slot is empty.
    void expectPaidOnce() {
        auto contents = serverValue("system/chests/" + game->uid() + "/opened/0/brought");
        ASSERT_FALSE(contents.is_null());
        EXPECT_EQ(coins() - coinsBefore, contents["coins"].get<int>());
        EXPECT_EQ(gems() - gemsBefore, contents["gems"].get<int>());
        EXPECT_EQ(ownedPieces() - piecesBefore, PiecesInChest);
        EXPECT_FALSE(isOnServer(0));
        EXPECT_FALSE(ChestSlots::pendingChest());
        EXPECT_EQ(slot(0).slotStatus, HomeSlot::Status::Empty);
        EXPECT_EQ(ownedPiecesInApp(), ownedPieces());
    }
};

/// The test interrupts the app after this number of frames: before, during or after its request to the
/// server.
INSTANTIATE_TEST_SUITE_P(Frames, InterruptedChestTest,
                         testing::Values(1, 10, 20, 21, 22, 23, 24, 26, 31, 51));

TEST_P(InterruptedChestTest, ChestIsPaidOnceAfterAKill) {
    addChest({.slot = 0, .kind = Elite, .status = Ready});
    press(slot(0).chestButton, 0);
    const int framesUntilTheKill = GetParam();
    for (int frames = 0; frames < framesUntilTheKill; ++frames) frame();
    killAndRestart();

    // The app opens the chest again. If it was killed too early to ask the server, the player must press
    // again.
    openHome(TabNumber::Chests);
    wait(2);
    bool wasRequestSent = findScreen<ChestRewardUI>() || !isOnServer(0);
    if (!wasRequestSent) press(slot(0).chestButton, 2);
    showAllCards();
    expectPaidOnce();

    openHome(TabNumber::Chests);
    wait(2);
    EXPECT_FALSE(findScreen<ChestRewardUI>()) << "all cards were already shown";
    EXPECT_EQ(chestsPage().tab->count, 0) << "no chest is left to open";
}

TEST_P(InterruptedChestTest, ChestIsPaidOnceDespiteTapsAndLostConnections) {
    addChest({.slot = 0, .kind = Elite, .status = Ready});
    const int framesUntilTheCut = GetParam();
    for (int frames = 0; frames < framesUntilTheCut; ++frames) {
        slot(0).chestButton.press();
        slot(0).slot.press();
        frame();
    }
    cutConnections();
    wait(0.3);
    cutConnections();
    wait(12);
    showAllCards();

    openHome(TabNumber::Chests);
    wait(2);
    bool wasRequestSent = findScreen<ChestRewardUI>() || !isOnServer(0);
    if (!wasRequestSent) press(slot(0).chestButton, 2);
    showAllCards();
    expectPaidOnce();
}

TEST_F(ChestsTest, CardsAppearIfTheAnswerArrivesAfterTheTimeLimit) {
    addChest({.slot = 0, .kind = Elite, .status = Ready});
    game->network.isStalled = true;
    press(slot(0).chestButton, 11.5);
    EXPECT_FALSE(findScreen<ChestRewardUI>()) << "the time limit is 10 seconds";
    EXPECT_EQ(toasts->last(), "Reward_follows");
    game->network.isStalled = false;
    wait(3);
    EXPECT_TRUE(showAllCards());
    EXPECT_FALSE(ChestSlots::pendingChest());
}

TEST_F(ChestsTest, ChestOpensByItselfAfterALostConnection) {
    addChest({.slot = 0, .kind = Elite, .status = Ready});
    goOffline();
    press(slot(0).chestButton, 12);
    EXPECT_FALSE(findScreen<ChestRewardUI>());
    EXPECT_EQ(toasts->last(), "Reward_follows");
    goOnline();
    EXPECT_TRUE(showAllCards());
    EXPECT_FALSE(isOnServer(0));
}

TEST_F(ChestsTest, NextChestOpensOnlyAfterAllCardsWereShown) {
    addChest({.slot = 0, .kind = Elite, .status = Ready});
    addChest({.slot = 1, .kind = Pro, .status = Ready});
    openChest(0);
    killAndRestart(); // before the player has seen the cards

    openHome(TabNumber::Chests);
    press(slot(1).chestButton, 0.2);
    EXPECT_EQ(ChestSlots::pendingChest()->slot, 0) << "the first chest opens again";
    EXPECT_TRUE(showAllCards());
    EXPECT_TRUE(isOnServer(1));
    openChest(1);
    EXPECT_TRUE(showAllCards());
    EXPECT_FALSE(isOnServer(1));
}

TEST_F(ChestsTest, TwoDevicesShowTheSameChestAndItIsPaidOnce) {
    // Both devices sign in to the account of the same player.
    auto* first = game;
    auto& second = signedInPlayer(Asha);
    logIn(Asha);
    chooseAccount(OtherAccount);
    ASSERT_EQ(first->uid(), second.uid());
    addChest({.slot = 0, .kind = Elite, .status = Ready});
    auto coinsBefore = coins();
    in.reset();
    ChestSlots::PendingChest chest;
    {
        Game::In onSecondDevice(second);
        chestSlots().GetSlotsData();
        wait(1);
        ASSERT_EQ(chestSlots().chestIn(0)->status, Ready);
        chest = {.slot = 0, .number = chestSlots().chestIn(0)->number, .chestType = Elite};
    }

    Replies<std::optional<OpenedChest>> replies[2];
    for (auto* device : {first, &second}) {
        Game::In onDevice(*device);
        chestSlots().ClaimChest_Cloud(chest, replies[device != first]);
    }
    wait(1);
    for (auto& reply : replies) {
        ASSERT_TRUE(reply.last());
        EXPECT_EQ(reply.last()->coins, coins() - coinsBefore);
        EXPECT_EQ(reply.last()->assets.find(std::to_string(Item))->gainedPieces, PiecesInChest);
    }
    EXPECT_EQ(ownedPieces(), PiecesInChest);
}

TEST_F(ChestsTest, WatchedVideoShortensTheUnlockingOnceDespiteAKill) {
    const int videos = data->rewards->chests.find(Pro)->config.num_video;
    for (int framesUntilTheKill : {0, 1, 2, 4}) {
        SCOPED_TRACE(framesUntilTheKill);
        addChest({.slot = 0, .kind = Pro, .status = Unlocking, .minutesLeft = 170});
        chestSlots().ReduceSlotTime_Cloud(0); // the player has watched one of the videos for this chest
        for (int frames = 0; frames < framesUntilTheKill; ++frames) frame();
        killAndRestart();
        openHome();
        wait(2);
        EXPECT_EQ(videosLeftOnServer(0), videos - 1);
        EXPECT_EQ(chestSlots().chestIn(0)->num_video, videos - 1);
    }
}

} // namespace
