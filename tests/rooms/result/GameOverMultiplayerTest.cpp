/*
 * Opens the result screen of a finished match in an app of its own, moves time forward frame by
 * frame, and checks what the screen then shows and does. The fixture enters the app, installs the
 * game and opens the result in this order, since each step builds on the one before. Tests then
 * press buttons directly or change coins and services, and read the outcome from the widgets, the
 * active scene or the phone that collects shared messages. Waiting times count from the opening,
 * so they depend on the length of the animation.
 */
#include "rooms/result/GameOverMultiplayer.h"

#include "Game.h"
#include "ReplaceService.h"
#include "backend/hub/StatsSync.h"
#include "drive/MatchByHand.h"
#include "matchui/result/SharingPhone.h"
#include "progression/levelup/LevelUpOverlay.h"
#include "records/UserStats_Node.h"
#include "rooms/result/EndedMatch.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/services/LevelCelebration.h"
#include "shared/services/RatingPrompt.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// The scene in which `EndedMatch` opens the result.
constexpr auto ResultScene = "OnlineTable";

/// An app that shows the result of a match.
struct ResultInApp {
    // Members are built in this order and destroyed in reverse. The app must come first, because
    // the guard below refers to it until the end.
    App app{{.assets = "assets"}};
    App::Enter in{app};
    EndedMatch match;
    GameOverMultiplayer* screen;

    explicit ResultInApp(EndedMatch ended) : match(ended) {
        installGame(app);
        screen = &match.open();
    }
    void wait(double seconds) {
        // Adding 0.5 rounds to the nearest whole frame, so that a product just below a whole
        // number doesn't lose one: 0.1 seconds are 6 frames, and 1 / 60. is one.
        for (int frames = int(seconds * 60 + 0.5); frames > 0; --frames) app.tick(1 / 60., 0);
    }
    std::string shownProgress() const {
        auto& gains = screen->gains;
        return "level " + std::to_string(gains.level) + ", " + gains.xp.text() + " XP, " +
               gains.coins.text() + " coins";
    }
};

TEST(GameOverMultiplayerTest, CountsFromTheOldToTheNewStatistics) {
    // A win brings 1,234,567 coins and 80 experience points. A loss brings 10 points, and a private match
    // none.
    constexpr auto Before = "level 128, 950/1500 XP, 12.35M coins";
    // A case that doesn't set `won` is a win. The level needs 1500 points, and the surplus goes to
    // the next one: 1450 + 80 leaves 30, and 1495 + 10 leaves 5. The coins are shown rounded, so
    // 12.35M and 1,234,567 more make 13.58M.
    struct {
        EndedMatch match;
        const char *before, *after;
        bool reachesNextLevel = false;
    } cases[] = {
        {{.won = true}, Before, "level 128, 1030/1500 XP, 13.58M coins"},
        {{.won = false}, Before, "level 128, 960/1500 XP, 12.35M coins"},
        {{.prize = 0}, Before, "level 128, 1030/1500 XP, 12.35M coins"}, // has reached the limit for a day
        {{.fourSeats = true}, Before, "level 128, 1030/1500 XP, 13.58M coins"},
        {{.isPrivate = true}, Before, "level 128, 950/1500 XP, 13.58M coins"},
        {{.xpBefore = 1450},
         "level 128, 1450/1500 XP, 12.35M coins",
         "level 129, 30/1500 XP, 13.58M coins",
         true},
        {{.won = false, .xpBefore = 1495},
         "level 128, 1495/1500 XP, 12.35M coins",
         "level 129, 5/1500 XP, 12.35M coins",
         true},
    };
    // The player taps at different moments to skip the animation, or not at all.
    constexpr double Never = 99;
    for (auto& c : cases)
        for (double tapTime : {0.0, 0.1, 2.7, 4.6, Never}) {
            SCOPED_TRACE(std::string(c.after) + ", tap after " + std::to_string(tapTime));
            ResultInApp result(c.match);
            auto& screen = *result.screen;
            auto& gains = screen.gains;
            EXPECT_EQ(result.shownProgress(), c.before);

            double xpProgress = gains.xpProgress;
            int level = gains.level, barRestarts = 0;
            for (double time = 0; time < 11; time += 0.1) {
                // Adding up 0.1 isn't exact, so the tap belongs to the step within half a step of
                // its time. `Never` lies beyond the 11 seconds and matches no step.
                if (std::abs(time - tapTime) < 0.05) {
                    screen.skipBtn.press(); // has no effect after a loser's short animation
                    EXPECT_EQ(screen.entrance, ResultScreen::Phase::Names);
                    EXPECT_TRUE(screen.talk.isOpen);
                    if (c.match.won) {
                        EXPECT_EQ(result.shownProgress(), c.after);
                    }
                }
                result.wait(0.1);
                // A lower value than in the last step means a restart, for example from 1450/1500
                // to 30/1500. The last value dates from before the tap, so a restart caused by
                // skipping is counted too.
                barRestarts += gains.xpProgress < xpProgress;
                EXPECT_GE(gains.level, level);
                xpProgress = gains.xpProgress;
                level = gains.level;
            }
            EXPECT_EQ(result.shownProgress(), c.after);
            // The bool converts to the expected number of restarts, 0 or 1.
            EXPECT_EQ(barRestarts, c.reachesNextLevel) << "the bar restarts only with a new level";
            EXPECT_FALSE(screen.skipBtn.shown() || gains.coinsFly);
        }
}

TEST(GameOverMultiplayerTest, BarGrowsWithEachExperiencePoint) {
    constexpr double CountingStart = 4.4;
    ResultInApp result({.xpBefore = 950});
    // Two seconds of counting add 20 of the 80 points, so the bar is still on its way to 1030.
    result.wait(CountingStart + 2);
    EXPECT_EQ(result.screen->gains.xp.text(), "1030/1500") << "the text shows the final value at once";
    EXPECT_NEAR(result.screen->gains.xpProgress * 1500, 950 + 20, 2) << "ten points a second";
}

TEST(GameOverMultiplayerTest, ChestIsShownAloneUntilATap) {
    for (bool isTapped : {false, true}) {
        ResultInApp result({.chest = EndedMatch::GrandMasterChest, .moneyBoxCoins = 200});
        auto& gifts = result.screen->gifts;
        // Late enough for the chest to be shown, but too early for it to move away by itself,
        // which happens in the next 1.6 seconds.
        result.wait(3.2);
        EXPECT_EQ(gifts.saved.text(), "+200");
        EXPECT_EQ(gifts.chest.get(), EndedMatch::GrandMasterChest);
        EXPECT_TRUE(gifts.isChestLarge);
        EXPECT_FALSE(result.screen->gains.experienceFlies) << "the experience is shown after the chest";

        // Without a tap, the chest moves to the other gifts after a moment.
        isTapped ? void(result.screen->skipBtn.press()) : result.wait(1.6);
        // After a tap, no frame has run since, so skipping must shrink the chest at once.
        EXPECT_FALSE(gifts.isChestLarge);
        result.wait(4);
        EXPECT_EQ(gifts.chest.get(), EndedMatch::GrandMasterChest);
        EXPECT_FALSE(result.screen->skipBtn.shown());
    }
}

TEST(GameOverMultiplayerTest, ExperienceIsAnimatedOnlyIfThereIsSome) {
    for (bool endedEarly : {false, true}) {
        // No chest is given, as it would delay the experience and make both runs look alike.
        ResultInApp result({.endedEarly = endedEarly});
        result.wait(3.3); // the animation of the experience has begun
        EXPECT_EQ(result.screen->gains.experienceFlies, !endedEarly);
    }
}

TEST(GameOverMultiplayerTest, GiftsAreShownBesideThePlayerWhoWonThem) {
    // The app lives only until the end of the return statement. The lambda returns a copy of the
    // value, so nothing refers to the destroyed screen.
    auto areForWinner = [](EndedMatch match) { return ResultInApp(match).screen->gifts.isForWinner.get(); };
    EXPECT_TRUE(areForWinner({.won = true, .chest = EndedMatch::EliteChest}));
    EXPECT_TRUE(areForWinner({.fourSeats = true, .isOfPair = true, .chest = EndedMatch::EliteChest}));
    EXPECT_FALSE(areForWinner({.won = false, .moneyBoxCoins = 200}));
}

// The coins can be fewer than before the match: the player may have spent some during a match with a friend,
// or has signed in to another account on this screen. The prize must not be added to them.
TEST(GameOverMultiplayerTest, CoinsAreThoseOfTheAccount) {
    for (EndedMatch match : {EndedMatch{.won = false}, {.won = true}, {.won = true, .isPrivate = true}}) {
        ResultInApp result(match);
        // The bar of a public winner still counts at this moment, so the new account arrives in
        // the middle of the animation.
        result.wait(5);
        onlineStats() = {.totalCoins = 26000};
        statsSync().set_Coin_Event();
        // No frame runs after the event, so the text must change at once. Adding the prize would
        // show about 1.26M instead.
        EXPECT_EQ(result.screen->gains.coins.text(), "26K");
    }
}

TEST(GameOverMultiplayerTest, MessagesAppearAtTheSendersPortrait) {
    for (bool won : {true, false}) {
        ResultInApp result({.won = won, .fourSeats = true});
        auto &own = won ? result.screen->golProfileI : result.screen->golProfileJ,
             &others = won ? result.screen->golProfileJ : result.screen->golProfileI;
        EXPECT_EQ(own.team.text() + ", " + others.team.text(), "Team A, Team B");
        // The bubbles in the order of the seats. The player has seat 0, and partners sit opposite each other.
        SpeechBubble* bubbles[] = {&own.bubble, &others.bubble, &own.partner.bubble, &others.partner.bubble};
        constexpr int SomeMessage = 5;
        for (int sender = 0; sender < 4; ++sender) {
            result.app.find<SideChannels>()->onChat(SomeMessage, sender);
            for (int seat = 0; seat < 4; ++seat) EXPECT_EQ(bubbles[seat]->shown(), seat == sender);
            result.wait(2.1); // until the message has disappeared
        }
    }
}

TEST(GameOverMultiplayerTest, ReplayAndHomeWorkAtAnyMomentButOnlyOnce) {
    Random random(7);
    for (int round = 0; round < 40; ++round) {
        ResultInApp result({.won = random.uniform() < 0.5, .fourSeats = random.uniform() < 0.5});
        auto& screen = *result.screen;
        result.wait(random.between(0, 7));
        bool goesHome = random.uniform() < 0.5;
        SCOPED_TRACE(std::to_string(round) + (goesHome ? " home" : " replay"));

        // The player presses several buttons in quick succession.
        if (random.uniform() < 0.5) screen.skipBtn.press();
        ASSERT_TRUE(screen.ReplayBtn.press());
        EXPECT_FALSE(screen.ReplayBtn.press());
        if (goesHome) {
            // Going home must still win over the replay that is already waiting, so the press
            // comes before the second is over.
            result.wait(random.between(0, 0.9)); // the replay begins after a second
            ASSERT_TRUE(screen.HomeBtn.press());
            screen.HomeBtn.press();
        }

        int sceneChanges = 0;
        // 150 frames are 2.5 seconds, long enough for the delayed replay to begin. Comparing frame
        // by frame finds a second scene change, even one that leads back to the right scene.
        for (int frame = 0; frame < 150; ++frame) {
            auto before = result.app.scenes().active();
            result.wait(1 / 60.);
            sceneChanges += before != result.app.scenes().active();
        }
        EXPECT_EQ(sceneChanges, 1);
        EXPECT_EQ(result.app.scenes().active(),
                  goesHome ? SceneManager::maineMenuSceneName2 : SceneManager::sceneOf(chosenMatch()));
        EXPECT_EQ(result.app.failures(), 0);
    }
}

TEST(GameOverMultiplayerTest, ReplayNeedsEnoughCoinsForTheFee) {
    for (bool hasEnough : {true, false}) {
        ResultInApp result({.won = false});
        auto fee = matchByHand().Fee = 2500;
        // Set after the screen has opened, so the button must look at the coins when it is
        // pressed. One coin below the fee of 2500 is already too few.
        onlineStats().totalCoins = hasEnough ? fee : fee - 1;
        auto& replay = result.screen->ReplayBtn;
        ASSERT_TRUE(replay.press());
        EXPECT_EQ(replay.interactable, !hasEnough) << "the player can try again after buying coins";
        result.wait(0.9);
        // A reference, so the check after the next wait reads the scene that is active then.
        auto& scene = result.app.scenes().active();
        EXPECT_EQ(scene, ResultScene) << "the opponent can see the request first";
        result.wait(0.3);
        EXPECT_EQ(scene, hasEnough ? SceneManager::onlineMatchSceneName1 : ResultScene);
        EXPECT_EQ(result.app.failures(), 0);
    }
}

TEST(GameOverMultiplayerTest, WinnerAndLoserCanInviteFriends) {
    for (bool won : {false, true}) {
        ResultInApp result({.won = won});
        auto& phone = result.app.make<SharingPhone>();
        ASSERT_TRUE(result.screen->sharing.InviteBtn.press());
        using testing::AllOf, testing::HasSubstr;
        // `ElementsAre` with one matcher also demands that exactly one message was shared.
        EXPECT_THAT(phone.shared, ElementsAre(AllOf(HasSubstr(won ? "I just beat Ana" : "against Ana"),
                                                    HasSubstr(Constants::GameLinkAndroid))));
    }
}

// A booster doubles all experience. The result marks this only for the winner of a public match of two.
TEST(GameOverMultiplayerTest, DoubledExperienceIsMarked) {
    const struct {
        EndedMatch match;
        int boosters;
        bool isMarked;
    } cases[] = {{.match = {.won = true}, .boosters = 1, .isMarked = true},
                 {.match = {.won = true}, .boosters = 0, .isMarked = false},
                 {.match = {.won = false}, .boosters = 1, .isMarked = false},
                 {.match = {.fourSeats = true}, .boosters = 1, .isMarked = false},
                 {.match = {.isPrivate = true}, .boosters = 1, .isMarked = false}};
    for (auto& [match, boosters, isMarked] : cases) {
        // The fixture isn't used here, because it installs the game and opens the result in one
        // go, and the boosters must be set in between.
        App app{{.assets = "assets"}};
        App::Enter in{app};
        installGame(app);
        PlayerStats().extras = PurchaseableItems{.boosters = booster{.count = boosters}};
        EXPECT_EQ(match.open().isBoosted, isMarked)
            << boosters << " boosters" << (match.won ? ", won" : ", lost")
            << (match.fourSeats ? ", four seats" : "") << (match.isPrivate ? ", private" : "");
    }
}

// Players who have reached the limit for a day get no more prizes. Then a winner sees a note instead of the
// prize.
TEST(GameOverMultiplayerTest, DailyLimitIsShownOnlyToWinners) {
    for (bool won : {false, true}) {
        ResultInApp result({.won = won, .prize = 0});
        EXPECT_EQ(result.screen->noPrize.shown(), won);
        EXPECT_EQ(result.screen->WinAmount.shown(), !won);
    }
}

// After a private match, there is no rematch.
TEST(GameOverMultiplayerTest, PrivateMatchHasAShareButtonInsteadOfReplay) {
    for (bool won : {false, true}) {
        ResultInApp result({.won = won, .isPrivate = true});
        auto& phone = result.app.make<SharingPhone>();
        EXPECT_EQ(result.screen->ReplayText.text(), "Share");
        EXPECT_TRUE(result.screen->ReplayBtn.press());
        // Longer than the second after which a replay would begin, so an unwanted one would show
        // in the active scene.
        result.wait(2);
        EXPECT_THAT(phone.shared, ElementsAre(testing::HasSubstr(won ? "I just beat Ana" : "against Ana")));
        EXPECT_EQ(result.app.scenes().active(), ResultScene);
        EXPECT_FALSE(result.screen->golProfileI.streak.shown()) << "private matches don't count for a streak";
    }
}

TEST(GameOverMultiplayerTest, RatingPromptWaitsForTheLevelUpCelebration) {
    // Stands in for both services at once. The celebration still opens a real overlay through the
    // popup queue, so the screen has something to wait for, while requests for a rating are only
    // counted.
    struct FakePopups : Object, LevelCelebration, RatingPrompt {
        FakePopups() {
            replaceService<LevelCelebration>(*this);
            replaceService<RatingPrompt>(*this);
        }
        bool celebrate(int level) override {
            // Captures the level by value, because the queue may call this after `celebrate` has
            // returned.
            auto open = [level](Object& scene) { return &scene.make<LevelUpOverlay>(level); };
            return homePopupQueue().ShowOverlayPopup({HomePopupType::LevelUpNotify, open});
        }
        void showNotification() override {}
        void ShowReviewPopup() override { ++ratingPrompts; }
        void CreateReviewPopup(std::function<void(int)>) override {}
        int ratingPrompts = 0;
    };
    ResultInApp result({.xpBefore = 1450}); // the match brings the last points for the next level
    // Made after the screen opens but before any frame runs, so the replaced services are in place
    // when the level rises.
    auto& popups = result.app.make<FakePopups>();
    result.wait(12);
    EXPECT_EQ(popups.ratingPrompts, 0);
    ASSERT_TRUE(homePopupQueue().ClosePoupFromStack()); // closes the celebration
    result.wait(2);
    // Exactly one, so the prompt was delayed and neither dropped nor repeated.
    EXPECT_EQ(popups.ratingPrompts, 1);
}

} // namespace
