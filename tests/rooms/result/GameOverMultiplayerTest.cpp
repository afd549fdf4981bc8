#include "rooms/result/GameOverMultiplayer.h"

#include "Game.h"
#include "StandIn.h"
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

struct Result {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    EndedMatch match;
    GameOverMultiplayer* result;

    explicit Result(EndedMatch how) : match(how) {
        installGame(game);
        result = &match.open();
    }
    void step(double seconds) {
        for (int frames = int(seconds * 60 + 0.5); frames > 0; --frames) game.tick(1 / 60., 0);
    }
    /// Updates the account's record.
    void book() const {
        onlineStats() = match.stats(true);
        statsSync().set_Coin_Event();
    }
    std::string told() const {
        auto& now = result->gains;
        return std::to_string(now.level) + " " + now.xp.text() + " " + now.coins.text();
    }
};

TEST(GameOverMultiplayerTest, CountsFromTheOldToTheNewStatistics) {
    struct {
        EndedMatch how;
        const char *before, *after;
        bool hasRisen = false;
    } cases[] = {
        {{}, "128 950/1500 12.35M", "128 1030/1500 13.58M"},
        {{.won = false}, "128 950/1500 12.35M", "128 960/1500 12.35M"},
        {{.prize = 0}, "128 950/1500 12.35M", "128 1030/1500 12.35M"},
        {{.fourSeats = true}, "128 950/1500 12.35M", "128 1030/1500 13.58M"},
        {{.isPrivate = true}, "128 950/1500 12.35M", "128 950/1500 13.58M"},
        {{.xpBefore = 1450}, "128 1450/1500 12.35M", "129 30/1500 13.58M", true},
        {{.won = false, .xpBefore = 1495}, "128 1495/1500 12.35M", "129 5/1500 12.35M", true},
    };
    for (auto& c : cases)
        // The account's record is updated before, during or after the result's animation.
        for (double bookedAfter : {0.0, 2.6, 4.8, 7.0})
            // The player taps at different moments, or not at all.
            for (double tapAfter : {0.0, 0.1, 2.7, 4.6, 99.0}) {
                SCOPED_TRACE(std::string(c.after) + ", booked after " + std::to_string(bookedAfter) +
                             ", tap after " + std::to_string(tapAfter));
                auto how = c.how;
                how.isBooked = bookedAfter == 0;
                Result ended(how);
                auto& result = *ended.result;
                auto& gains = result.gains;
                EXPECT_EQ(ended.told(), c.before);
                double filled = gains.xpProgress;
                int level = gains.level, starts = 0;
                for (double now = 0; now < 11; now += 0.1) {
                    if (std::abs(now - bookedAfter) < 0.05 && bookedAfter > 0) ended.book();
                    if (std::abs(now - tapAfter) < 0.05) {
                        result.skipBtn.press(); // has no effect after a loser's short animation
                        EXPECT_EQ(result.entrance, ResultScreen::Phase::Names);
                        EXPECT_TRUE(result.talk.isOpen);
                        if (how.won) {
                            EXPECT_EQ(ended.told(), c.after);
                        }
                    }
                    ended.step(0.1);
                    starts += gains.xpProgress < filled;
                    EXPECT_GE(gains.level, level);
                    filled = gains.xpProgress;
                    level = gains.level;
                }
                EXPECT_EQ(ended.told(), c.after);
                EXPECT_EQ(starts, c.hasRisen) << "the bar restarts only with a new level";
                EXPECT_FALSE(result.skipBtn.shown() || gains.coinsFly);
            }
}

TEST(GameOverMultiplayerTest, BarGrowsWithEachExperiencePoint) {
    Result ended({});
    ended.step(4.4 + 2);
    EXPECT_EQ(ended.result->gains.xp.text(), "1030/1500");
    EXPECT_NEAR(ended.result->gains.xpProgress * 1500, 950 + 20, 2);
}

TEST(GameOverMultiplayerTest, ChestIsShownAloneUntilATap) {
    for (bool isTapped : {false, true}) {
        Result ended({.chest = "gm", .saved = 200});
        auto& gifts = ended.result->gifts;
        ended.step(3.2);
        EXPECT_EQ(gifts.saved.text(), "+200");
        EXPECT_EQ(gifts.chest.get(), "gm");
        EXPECT_TRUE(gifts.isChestLarge);
        EXPECT_FALSE(ended.result->gains.experienceFlies) << "the experience is shown after the chest";
        isTapped ? void(ended.result->skipBtn.press()) : ended.step(1.6);
        EXPECT_FALSE(gifts.isChestLarge);
        ended.step(4);
        EXPECT_EQ(gifts.chest.get(), "gm");
        EXPECT_FALSE(ended.result->skipBtn.shown());
    }
}

TEST(GameOverMultiplayerTest, ExperienceIsAnimatedOnlyIfThereIsSome) {
    for (bool isShort : {false, true}) {
        Result ended({.isShort = isShort});
        ended.step(3.3);
        EXPECT_EQ(ended.result->gains.experienceFlies, !isShort);
    }
}

TEST(GameOverMultiplayerTest, GiftsAreShownBesideThePlayerWhoWonThem) {
    EXPECT_TRUE(Result({.chest = "e"}).result->gifts.isForWinner);
    EXPECT_TRUE(Result({.fourSeats = true, .isOfPair = true, .chest = "e"}).result->gifts.isForWinner);
    EXPECT_FALSE(Result({.won = false, .saved = 200}).result->gifts.isForWinner);
}

TEST(GameOverMultiplayerTest, CoinsAreUpdatedWhileTheResultIsOpen) {
    Result lost({.won = false});
    lost.step(5);
    onlineStats().totalCoins = 26000;
    statsSync().set_Coin_Event();
    EXPECT_EQ(lost.result->gains.coins.text(), "26K");
}

TEST(GameOverMultiplayerTest, MessagesAppearAtTheSendersPortrait) {
    for (bool won : {true, false}) {
        Result ended({.won = won, .fourSeats = true});
        auto &own = won ? ended.result->golProfileI : ended.result->golProfileJ,
             &others = won ? ended.result->golProfileJ : ended.result->golProfileI;
        EXPECT_EQ(own.team.text() + ", " + others.team.text(), "Team A, Team B");
        SpeechBubble* bubbles[] = {&own.bubble, &others.bubble, &own.partner.bubble, &others.partner.bubble};
        for (int seat = 0; seat < 4; ++seat) {
            ended.game.find<SideChannels>()->onChat(5, seat);
            for (int other = 0; other < 4; ++other) EXPECT_EQ(bubbles[other]->shown(), other == seat);
            ended.step(2.1);
        }
    }
}

TEST(GameOverMultiplayerTest, ReplayAndHomeWorkAtAnyMomentButOnlyOnce) {
    Random random(7);
    for (int round = 0; round < 40; ++round) {
        Result ended({.won = random.uniform() < 0.5, .fourSeats = random.uniform() < 0.5});
        auto& result = *ended.result;
        ended.step(random.between(0, 7));
        bool home = random.uniform() < 0.5;
        SCOPED_TRACE(std::to_string(round) + (home ? " home" : " replay"));
        // The player presses several buttons in quick succession.
        if (random.uniform() < 0.5) result.skipBtn.press();
        ASSERT_TRUE(result.ReplayBtn.press());
        EXPECT_FALSE(result.ReplayBtn.press());
        if (home) {
            ended.step(random.between(0, 0.9));
            ASSERT_TRUE(result.HomeBtn.press());
            result.HomeBtn.press();
        }
        int scenes = 0;
        for (int frame = 0; frame < 150; ++frame) {
            auto before = ended.game.scenes().active();
            ended.step(1 / 60.);
            scenes += before != ended.game.scenes().active();
        }
        EXPECT_EQ(scenes, 1);
        EXPECT_EQ(ended.game.scenes().active(),
                  home ? SceneManager::maineMenuSceneName2 : SceneManager::sceneOf(chosenMatch()));
        EXPECT_EQ(ended.game.failures(), 0);
    }
}

TEST(GameOverMultiplayerTest, ReplayNeedsEnoughCoinsForTheFee) {
    for (int missing : {0, 1}) {
        Result ended({.won = false});
        auto fee = matchByHand().Fee = 2500;
        onlineStats().totalCoins = fee - missing;
        ASSERT_TRUE(ended.result->ReplayBtn.press());
        EXPECT_EQ(ended.result->ReplayBtn.interactable, missing == 1);
        ended.step(0.9);
        auto& scene = ended.game.scenes().active();
        EXPECT_EQ(scene, "OnlineTable") << "the opponent can see the request first";
        ended.step(0.3);
        EXPECT_EQ(scene, missing ? "OnlineTable" : SceneManager::onlineMatchSceneName1);
        EXPECT_EQ(ended.game.failures(), 0);
    }
}

TEST(GameOverMultiplayerTest, WinnerAndLoserCanInviteFriends) {
    for (bool won : {false, true}) {
        Result ended({.won = won});
        auto& phone = ended.game.make<SharingPhone>();
        ASSERT_TRUE(ended.result->sharing.InviteBtn.press());
        using testing::AllOf, testing::HasSubstr;
        EXPECT_THAT(phone.shared, ElementsAre(AllOf(HasSubstr(won ? "I just beat Ana" : "against Ana"),
                                                    HasSubstr(Constants::GameLinkAndroid))));
    }
}

TEST(GameOverMultiplayerTest, DoubledWinIsMarked) {
    const struct {
        EndedMatch how;
        int boosters;
        bool isMarked;
    } cases[] = {{{}, 1, true},
                 {{}, 0, false},
                 {{.won = false}, 1, false},
                 {{.fourSeats = true}, 1, false},
                 {{.isPrivate = true}, 1, false}};
    for (auto& [how, boosters, isMarked] : cases) {
        App game{{.assets = "assets"}};
        App::Enter in{game};
        installGame(game);
        PlayerStats().extras = PurchaseableItems{.boosters = booster{.count = boosters}};
        EXPECT_EQ(how.open().isBoosted, isMarked) << boosters << how.won << how.fourSeats << how.isPrivate;
    }
}

TEST(GameOverMultiplayerTest, DailyLimitIsShownOnlyToWinners) {
    for (bool won : {false, true}) {
        Result ended({.won = won, .prize = 0});
        EXPECT_EQ(ended.result->noPrize.shown(), won);
        EXPECT_EQ(ended.result->WinAmount.shown(), !won);
    }
}

TEST(GameOverMultiplayerTest, PrivateMatchHasAShareButtonInsteadOfReplay) {
    for (bool won : {false, true}) {
        Result ended({.won = won, .isPrivate = true});
        auto& phone = ended.game.make<SharingPhone>();
        EXPECT_EQ(ended.result->ReplayText.text(), "Share");
        EXPECT_TRUE(ended.result->ReplayBtn.press());
        ended.step(2);
        EXPECT_THAT(phone.shared, ElementsAre(testing::HasSubstr(won ? "I just beat Ana" : "against Ana")));
        EXPECT_EQ(ended.game.scenes().active(), "OnlineTable");
        EXPECT_FALSE(ended.result->golProfileI.streak.shown());
    }
}

TEST(GameOverMultiplayerTest, RatingPromptWaitsForTheLevelUpCelebration) {
    struct Feast : Object, LevelCelebration, RatingPrompt {
        Feast() {
            standIn<LevelCelebration>(*this);
            standIn<RatingPrompt>(*this);
        }
        bool celebrate(int) override {
            auto open = [](Object& scene) { return &scene.make<LevelUpOverlay>(129); };
            return homePopupQueue().ShowOverlayPopup({HomePopupType::LevelUpNotify, open});
        }
        void showNotification() override {}
        void ShowReviewPopup() override { ++asked; }
        void CreateReviewPopup(std::function<void(int)>) override {}
        int asked = 0;
    };
    Result ended({.xpBefore = 1450});
    auto& feast = ended.game.make<Feast>();
    ended.step(12);
    EXPECT_EQ(feast.asked, 0);
    ASSERT_TRUE(homePopupQueue().ClosePoupFromStack());
    ended.step(2);
    EXPECT_EQ(feast.asked, 1);
}

} // namespace
