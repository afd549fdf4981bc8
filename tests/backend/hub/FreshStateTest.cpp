#include "home/HomeWorld.h"
#include "rewards/chests/SlotManager.h"
#include "rewards/deals/LockedDeals.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/timeline/RewardsPage.h"
#include "rooms/bets/StrikerPopup.h"
#include "server/account/OwnedAssets.h"
#include "server/numbers/RewardsData.h"
#include "server/records/Change.h"
#include "server/requests/Functions.h"
#include "shared/prefs/ShopPrefs.h"
#include "store/SomeAssets.h"
#include "time/Spans.h"

using testing::IsEmpty;

namespace {

/// Fixture with a player whose first chest is being unlocked for an hour. Today's daily spin and free trick
/// shot are used, but the player has bought more of both.
struct FreshStateTest : SignInWorld {
    static constexpr int BumperSpins = 2, TrickShots = 3;
    Game& game = guest(StoresData);
    std::optional<Game::In> in{game};

    FreshStateTest() {
        Prefs::ActiveAssetStore = true; // without collectable items, there are no chests
        auto chest = data->rewards->chests.find("p")->config;
        chest.chestType = "p";
        chest.number = 1;
        chest.status = ChestSlotConfig::Unlocking;
        chest.unlockTime = utc + Span::Hour;
        setServerValue("system/chests/" + game.uid() + "/chests/0", recordJson(chest));
        setServerValue("economy/S/" + game.uid() + "/b/ba", BumperSpins);
        setServerValue("system/trickShots/" + game.uid(), TrickShots);
        setServerValue("system/rewards/" + game.uid() + "/trickShots/free", utc / Span::Day);
        reconnect();
        setProgress(/*matches=*/3, /*levels=*/2); // for new players, most of the home screen is locked
        dailySpins().claimDailyWheelBonus({});
        wait(1);
    }
    void reconnect() {
        ++game.network.cuts;
        wait(5);
    }
    /// Waits while the device's clock is `clockError` milliseconds ahead of the server's.
    void waitWithWrongClock(int64_t clockError, double seconds) {
        for (; seconds > 0; seconds -= Frame) {
            utc += int64_t(Frame * 1000);
            game.app->tick(Frame, utc + clockError);
            server->step(utc);
        }
    }
    void restartOffline() {
        in.reset();
        restart(game);
        game.connector().isOffline = true;
        signIn(game);
        in.emplace(game);
    }
    void openHome(int page = TabNumber::Home) {
        markDailyPopupsSeen();
        userPrefs().TabNumber = page;
        app().scenes().load(SceneManager::maineMenuSceneName2);
        wait(1);
    }
    template <class Page> static Page& pageOfHome(int number) {
        return dynamic_cast<Page&>(*openScreen<MainMenuUI>().tabViewScroll.page(number));
    }
    static SlotManager& chestsPage() { return pageOfHome<SlotManager>(TabNumber::Chests); }
    static RewardsPage& rewardsPage() { return pageOfHome<RewardsPage>(TabNumber::Reward); }
};

TEST_F(FreshStateTest, OfflineStartShowsTheLastKnownRewards) {
    restartOffline();
    openHome();
    EXPECT_EQ(chestsPage().Slots_List[0].slotStatus, HomeSlot::Status::Unlocking);
    auto& wheels = rewardsPage().freeRewards;
    EXPECT_EQ(wheels.DailySpinButton.note.term(), "week_tomorrow") << "today's spin is used";
    EXPECT_EQ(wheels.BumperSpinButton.count, BumperSpins);
    EXPECT_EQ(wheels.superShotButton.count, TrickShots);

    // The rewards belong to the account.
    game.connector().isOffline = false;
    wait(12);
    accountSession().signOutUser();
    restartOffline();
    EXPECT_THAT(chestSlots().slots, IsEmpty());
    EXPECT_FALSE(dailySpins().dailySpinStats);
}

TEST_F(FreshStateTest, SlowStartShowsTheLastKnownItems) {
    server->change([this](Change& change) { OwnedAssets::grant(change, game.uid(), SomeAssets::Casino); });
    reconnect();
    game.network.isStalled = true; // until the end of the test
    restartOffline();
    game.connector().isOffline = false;
    openHome(TabNumber::Chests);
    auto& chests = chestsPage().chestCities;
    EXPECT_FALSE(chests.allFound.shown()) << "the player can still find items";
    int shownCities = 0;
    for (auto& city : chests.cities) shownCities += city.shown();
    EXPECT_GT(shownCities, 0) << "the cities whose chests have items";
    auto& popup = app().make<StrikerPopup>();
    EXPECT_EQ(popup.strikers.size(), 2u) << "the default striker and the bought one";
}

// The player claims rewards on another device. This device must not offer them again, because a video for
// them would be watched in vain.
struct OtherDeviceTest : FreshStateTest, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(IsConnected, OtherDeviceTest, testing::Bool());

TEST_P(OtherDeviceTest, ClaimedRewardsAreNotOfferedAgain) {
    openHome();
    ASSERT_EQ(rewardsPage().rewardController.watched, 0);
    ASSERT_EQ(lockedDeals().FetchlockedDealsData()->currentDeal, 1);
    ASSERT_TRUE(dailySpins().IsLuckySpinAvailable());

    server->change([this](Change& change) {
        Caller player{game.uid()};
        for (int video = 0; video < 3; ++video) findFunction("onRewardFuncTimeLine")(change, player, {});
        findFunction("LockedDealManagerFunc-onLockedDealClaimManager")(change, player, {{"deal", 1}});
        findFunction("claimSpinsCoins")(change, player, {});
    });
    bool isConnected = GetParam();
    isConnected ? wait(2) : reconnect();
    EXPECT_EQ(rewardsPage().rewardController.watched, 3);
    EXPECT_EQ(lockedDeals().FetchlockedDealsData()->currentDeal, 2) << "the first deal is claimed";
    EXPECT_FALSE(dailySpins().IsLuckySpinAvailable());
}

// The device's clock is set ahead by a day, so the game takes the next day for granted until it has compared
// its clock with the server's. Then the player corrects the clock.
TEST_F(FreshStateTest, WrongClockOffersNoRewardTooEarly) {
    openHome();
    server->change([this](Change& change) {
        for (int video = 0; video < 8; ++video)
            findFunction("onRewardFuncTimeLine")(change, {game.uid()}, {});
    });
    reconnect();
    ASSERT_EQ(rewardsPage().rewardController.watched, 8) << "all videos of today";
    for (int64_t clockError : {Span::Day, int64_t(0)}) {
        SCOPED_TRACE(clockError);
        waitWithWrongClock(clockError, 20);
        EXPECT_EQ(rewardsPage().rewardController.watched, 8);
        EXPECT_EQ(chestsPage().Slots_List[0].slotStatus, HomeSlot::Status::Unlocking);
    }
}

} // namespace
