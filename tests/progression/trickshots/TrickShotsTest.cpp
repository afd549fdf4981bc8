#include "home/HomeWorld.h"
#include "match/Hand.h"
#include "progression/trickshots/SuperShotManager.h"
#include "rewards/timeline/RewardsPage.h"
#include "server/Kill.h"
#include "server/StraightTrick.h"
#include "shell/toasts/ToastManager.h"
#include "store/purchases/TestStorePage.h"

namespace {

struct TrickShotsTest : HomeWorld {
    using Step = TrickShotFlow::Step;
    static constexpr float Pull = 1500 / (2 * BoardSheet::ForceFactor * 3.5f);

    TrickShotsTest() {
        StraightTrick::install(*data);
        trickShots().SetupShotConfigData();
        wait(0.5);
    }
    static HomeEntry& icon() {
        auto* icons = home().tabViewScroll.page(TabNumber::Home)->node("icons");
        return dynamic_cast<HomeEntry&>(*icons->node("superShotIcon"));
    }
    SuperShotManager& enter() {
        visit();
        press(icon(), 5);
        return openScreen<SuperShotManager>();
    }
    void shoot(float yaw = 0) {
        auto& match = *find<GameManager>();
        Hand(match, [this] { frame(); }).play({0, yaw, Pull});
    }
    int64_t coins(Game& of) { return serverValue("default/Y/" + of.uid() + "/m/c").get<int64_t>(); }
};

TEST_F(TrickShotsTest, HitIsPaidAndThenMoreShotsAreForSale) {
    auto& shot = enter();
    EXPECT_EQ(shot.stage, Step::Offer);
    EXPECT_FALSE(shot.isBumper);
    auto before = coins(game);
    press(shot.offer.playBtn, 0.5);
    shoot();
    EXPECT_EQ(shot.stage, Step::Roll);
    auto counted = shot.coins.text();
    TrickBoard::Shot made{0, 0, float(find<GameManager>()->dragger(0)->thrust)};
    auto ahead = TrickBoard(*TrickLayout::read(trickShots().shot)).play(made);
    wait(5);
    // The server has calculated where the golden token stops. The visible shot must end at exactly this
    // position.
    auto& board = find<GameManager>()->board;
    EXPECT_EQ(board.coins[TrickLayout::Golden].position(), ahead);
    EXPECT_EQ(shot.hitCircle, 2);
    wait(2);
    EXPECT_EQ(shot.stage, Step::Prize);
    EXPECT_EQ(coins(game) - before, 7000);
    EXPECT_EQ(shot.coins.text(), counted) << "the counter changes when the prize is collected";
    press(shot.prize.collectBtn, 0);
    EXPECT_FALSE(shot.prize.collectBtn.press()) << "a second tap";
    wait(4);
    EXPECT_NE(shot.coins.text(), counted);
    EXPECT_EQ(shot.stage, Step::Taken) << "the next shot starts only when its button is pressed";
    press(shot.taken.nextBtn, 5);

    ASSERT_EQ(shot.stage, Step::Offer);
    EXPECT_TRUE(shot.isBumper);
    EXPECT_FALSE(shot.offer.playBtn.shown());
    press(shot.offer.shotBtn, 0.5);
    press(openScreen<TestStorePage>().buyBtn, 2);
    EXPECT_EQ(shot.offer.owned, 2);
    press(shot.offer.playBtn, 0.5);
    shoot(80);
    wait(12);
    EXPECT_EQ(shot.stage, Step::Aim) << "the next bought shot starts without an offer";
    EXPECT_EQ(trickShots().remainingBumperShots, 1);
    back();
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    EXPECT_EQ(icon().count, 1);
}

TEST_F(TrickShotsTest, ReleasedShotCountsEvenIfTheGameIsKilled) {
    for (bool wasHeard : {false, true}) {
        SCOPED_TRACE(wasHeard);
        auto& device = guest(true);
        int64_t before = 0;
        {
            Game::In in(device);
            play(3, 2);
            markDailyPopupsSeen();
            trickShots().SetupShotConfigData();
            press(enter().offer.playBtn, 0.5);
            before = coins(device);
            if (!wasHeard) server.reset();
            shoot();
            if (wasHeard) server->step(utc);
        }
        killGame(*this, device);
        if (!server) server = makeServer(std::make_unique<MemoryStorage>(shelf));
        signIn(device);
        Game::In in(device);
        wait(3);
        EXPECT_EQ(coins(device) - before, 7000);
        EXPECT_FALSE(trickShots().IsSuperShotAvailable());
    }
}

TEST_F(TrickShotsTest, LostConnectionOpensHomeAndKeepsTheShot) {
    enter();
    game.connector().isOffline = true;
    wait(6);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    press(icon());
    EXPECT_EQ(openScreen<Toast>().text.term(), "check_your_internet_and_try_again");
    game.connector().isOffline = false;
    wait(10);
    EXPECT_TRUE(trickShots().IsSuperShotAvailable());
}

TEST_F(TrickShotsTest, PrizeIsShownAtHomeIfThePlayerLeavesEarly) {
    press(enter().offer.playBtn, 0.5);
    shoot();
    wait(0.5);
    back();
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    EXPECT_EQ(openScreen<Toast>().text.text(), "Your trick shot hit: the prize is yours!");
}

TEST_F(TrickShotsTest, ShotPlayedOnAnotherDeviceIsNotPaidAgain) {
    auto& shot = enter();
    press(shot.offer.playBtn, 0.5);
    setServerValue("system/rewards/" + game.uid() + "/trickShots/free", utc / 86'400'000);
    auto before = coins(game);
    shoot();
    wait(5);
    EXPECT_EQ(openScreen<Toast>().text.term(), "Trick_shot_was_played");
    wait(5);
    EXPECT_EQ(coins(game), before);
    EXPECT_TRUE(shot.isBumper);
}

TEST_F(TrickShotsTest, NewFreeShotReplacesTheOfferForSale) {
    auto& shot = enter();
    press(shot.offer.playBtn, 0.5);
    shoot(80);
    wait(12);
    back(); // closes the page with the better prizes, and offers shots for sale
    EXPECT_TRUE(shot.isBumper && shot.offer.shotBtn.shown() && !shot.hint.shown());
    utc += trickShots().RemainingTime_ForSuperShot();
    wait(8);
    EXPECT_EQ(shot.stage, Step::Offer);
    EXPECT_TRUE(!shot.isBumper && shot.offer.playBtn.shown() && shot.hint.shown());
    EXPECT_EQ(shot.offer.note.term(), "Free_now");
}

TEST_F(TrickShotsTest, HomeAndRewardsHighlightAFreeShot) {
    visit();
    auto& reward = find<FreeRewards>()->superShotButton;
    EXPECT_TRUE(icon().glint && reward.glint);
    press(enter().offer.playBtn, 0.5);
    shoot(80);
    wait(12);
    back(); // closes the page with the better prizes, and offers shots for sale
    EXPECT_EQ(openScreen<SuperShotManager>().stage, Step::Offer);
    back();
    auto& waiting = find<FreeRewards>()->superShotButton;
    EXPECT_FALSE(icon().glint || waiting.glint);
    EXPECT_EQ(icon().note.text(), waiting.note.text());
    home().ShowPage(TabNumber::Reward);
    wait(1);
    press(waiting.notify, 0.5);
    EXPECT_FALSE(waiting.notify.shown());
    utc += trickShots().RemainingTime_ForSuperShot();
    wait(3);
    EXPECT_TRUE(icon().glint && waiting.glint) << "the free shot of the next day is available";
    EXPECT_EQ(Prefs::IsSuperShotNotifyMe, 0);
}

} // namespace
