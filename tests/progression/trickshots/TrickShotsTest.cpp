#include "home/HomeWorld.h"
#include "match/Hand.h"
#include "progression/trickshots/SuperShotManager.h"
#include "rewards/timeline/RewardsPage.h"
#include "server/Kill.h"
#include "server/StraightTrick.h"
#include "shell/toasts/ToastManager.h"
#include "store/purchases/TestStorePage.h"
#include "time/Spans.h"

namespace {

constexpr int SmallCircle = 2; ///< the index of the circle that a straight shot hits
constexpr int64_t SmallCirclePrize = 7000;

/// Fixture with a complete app at the home screen. The server has one trick shot only: `StraightTrick`.
struct TrickShotsTest : HomeWorld {
    using Step = TrickShotFlow::Step;

    TrickShotsTest() {
        StraightTrick::install(*data);
        trickShots().SetupShotConfigData();
        wait(0.5);
    }
    static HomeEntry& trickShotIcon() { return homeIcon("superShotIcon"); }
    SuperShotManager& openTrickShot() {
        openHome();
        press(trickShotIcon(), 5);
        return openScreen<SuperShotManager>();
    }
    void shootAndHit() { shoot(0); }
    void shootAndMiss() { shoot(80); }
    void shoot(float yaw) {
        constexpr float Pull = 1500 / (2 * BoardSheet::ForceFactor * 3.5f); // as hard as `StraightTrick::Hit`
        Hand(*find<GameManager>(), [this] { frame(); }).shoot({0, yaw, Pull});
    }
    /// Plays the free shot without success. Afterwards, trick shots are offered for sale.
    void missFreeShot(SuperShotManager& screen) {
        press(screen.offer.playBtn, 0.5);
        shootAndMiss();
        wait(12);
        back(); // closes the page with the better prizes of bought shots
    }
};

TEST_F(TrickShotsTest, HitIsPaidAndThenMoreShotsAreForSale) {
    auto& screen = openTrickShot();
    EXPECT_EQ(screen.stage, Step::Offer);
    EXPECT_FALSE(screen.isBumper) << "the free shot of the day";
    auto coinsBefore = coinsOnServer(game);
    press(screen.offer.playBtn, 0.5);
    shootAndHit();
    EXPECT_EQ(screen.stage, Step::Roll);
    auto shownCoins = screen.coins.text();

    // The server calculates where the golden token stops. The visible shot must end at exactly this position.
    TrickBoard::Shot shot{.slider = 0, .yaw = 0, .thrust = float(find<GameManager>()->dragger(0)->thrust)};
    auto calculatedEnd = TrickBoard(*TrickLayout::read(trickShots().shot)).play(shot);
    wait(5);
    auto& board = find<GameManager>()->board;
    EXPECT_EQ(board.coins[TrickLayout::Golden].position(), calculatedEnd);
    EXPECT_EQ(screen.hitCircle, SmallCircle);

    wait(2);
    EXPECT_EQ(screen.stage, Step::Prize);
    EXPECT_EQ(coinsOnServer(game) - coinsBefore, SmallCirclePrize);
    EXPECT_EQ(screen.coins.text(), shownCoins) << "the counter changes when the prize is collected";
    press(screen.prize.collectBtn, 0);
    EXPECT_FALSE(screen.prize.collectBtn.press()) << "a second tap";
    wait(4);
    EXPECT_NE(screen.coins.text(), shownCoins);
    EXPECT_EQ(screen.stage, Step::Taken) << "the next shot starts only when its button is pressed";
    press(screen.taken.nextBtn, 5);

    // The player buys two shots, and plays one of them.
    ASSERT_EQ(screen.stage, Step::Offer);
    EXPECT_TRUE(screen.isBumper) << "a shot for sale";
    EXPECT_FALSE(screen.offer.playBtn.shown());
    press(screen.offer.shotBtn, 0.5);
    press(openScreen<TestStorePage>().buyBtn, 2);
    EXPECT_EQ(screen.offer.owned, 2);
    press(screen.offer.playBtn, 0.5);
    shootAndMiss();
    wait(12);
    EXPECT_EQ(screen.stage, Step::Aim) << "the next bought shot starts without an offer";
    EXPECT_EQ(trickShots().owned.bought, 1) << "one of the two bought shots";
    back();
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    EXPECT_EQ(trickShotIcon().count, 1) << "home shows it, too";
}

// The game is killed before or after the server has received the shot.
TEST_F(TrickShotsTest, ReleasedShotCountsEvenIfTheGameIsKilled) {
    for (bool hasReachedServer : {false, true}) {
        SCOPED_TRACE(hasReachedServer);
        auto& device = guest(StoresData);
        int64_t coinsBefore = 0;
        {
            Game::In in(device);
            setProgress(/*matches=*/3, /*levels=*/2); // so that the player isn't new
            markDailyPopupsSeen();
            trickShots().SetupShotConfigData();
            press(openTrickShot().offer.playBtn, 0.5);
            coinsBefore = coinsOnServer(device);
            if (!hasReachedServer) server.reset();
            shootAndHit();
            if (hasReachedServer) server->step(utc);
        }
        killGame(*this, device);
        if (!server) server = makeServer(std::make_unique<MemoryStorage>(database));
        signIn(device);
        Game::In in(device);
        wait(3);
        EXPECT_EQ(coinsOnServer(device) - coinsBefore, SmallCirclePrize);
        EXPECT_FALSE(trickShots().IsSuperShotAvailable()) << "the free shot of the day is used";
    }
}

TEST_F(TrickShotsTest, LostConnectionOpensHomeAndKeepsTheShot) {
    openTrickShot();
    game.connector().isOffline = true;
    wait(6);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    press(trickShotIcon());
    EXPECT_EQ(openScreen<Toast>().text.term(), "check_your_internet_and_try_again");

    game.connector().isOffline = false;
    wait(10);
    EXPECT_TRUE(trickShots().IsSuperShotAvailable()) << "the free shot wasn't played";
}

TEST_F(TrickShotsTest, PrizeIsShownAtHomeIfThePlayerLeavesEarly) {
    press(openTrickShot().offer.playBtn, 0.5);
    shootAndHit();
    wait(0.5);
    back();
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    EXPECT_EQ(openScreen<Toast>().text.text(), "Your trick shot hit: the prize is yours!");
}

TEST_F(TrickShotsTest, ShotPlayedOnAnotherDeviceIsNotPaidAgain) {
    auto& screen = openTrickShot();
    press(screen.offer.playBtn, 0.5);
    // Another device has played today's free shot. The server stores the day of the last one.
    setServerValue("system/rewards/" + game.uid() + "/trickShots/free", utc / Span::Day);
    auto coinsBefore = coinsOnServer(game);
    shootAndHit();
    wait(5);
    EXPECT_EQ(openScreen<Toast>().text.term(), "Trick_shot_was_played");
    wait(5);
    EXPECT_EQ(coinsOnServer(game), coinsBefore);
    EXPECT_TRUE(screen.isBumper) << "the next shot is for sale";
}

TEST_F(TrickShotsTest, NewFreeShotReplacesTheOfferForSale) {
    auto& screen = openTrickShot();
    missFreeShot(screen);
    EXPECT_TRUE(screen.isBumper && screen.offer.shotBtn.shown() && !screen.hint.shown()) << "is for sale";

    utc += trickShots().RemainingTime_ForSuperShot();
    wait(8);
    EXPECT_EQ(screen.stage, Step::Offer);
    EXPECT_TRUE(!screen.isBumper && screen.offer.playBtn.shown() && screen.hint.shown()) << "is free";
    EXPECT_EQ(screen.offer.note.term(), "Free_now");
}

TEST_F(TrickShotsTest, HomeAndRewardsHighlightAFreeShot) {
    openHome();
    EXPECT_TRUE(trickShotIcon().glint && find<FreeRewards>()->superShotButton.glint);

    missFreeShot(openTrickShot());
    EXPECT_EQ(openScreen<SuperShotManager>().stage, Step::Offer);
    back();
    auto& rewardButton = find<FreeRewards>()->superShotButton;
    EXPECT_FALSE(trickShotIcon().glint || rewardButton.glint) << "today's free shot is used";
    EXPECT_EQ(trickShotIcon().note.text(), rewardButton.note.text()) << "the time until the next free shot";

    home().ShowPage(TabNumber::Reward);
    wait(1);
    press(rewardButton.notify, 0.5); // asks for a notification when the next free shot is available
    EXPECT_FALSE(rewardButton.notify.shown());
    utc += trickShots().RemainingTime_ForSuperShot();
    wait(3);
    EXPECT_TRUE(trickShotIcon().glint && rewardButton.glint) << "the free shot of the next day is available";
    EXPECT_EQ(Prefs::IsSuperShotNotifyMe, 0) << "the reminder is no longer scheduled";
}

} // namespace
