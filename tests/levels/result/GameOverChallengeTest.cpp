#include "FakeAnalytics.h"
#include "FakeAudio.h"
#include "FakeConnection.h"
#include "Game.h"
#include "RecordedToasts.h"
#include "backend/config/RemoteConfigManager.h"
#include "levels/LevelReports.h"
#include "levels/LevelScenes.h"
#include "levels/result/EndedLevel.h"
#include "match/aim/AimPrefs.h"
#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"

#include <gmock/gmock.h>

#include <set>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// The two adverts that can be loaded for extra shots. The first one pays more, so it is preferred.
constexpr auto BestPaid = RewardedAd::HigheCpm, Own = RewardedAd::LevelGameOver;

struct Adverts : Object, Ads {
    Adverts() { replaceService<Ads>(*this); }
    void load(RewardedAd ad, Reply<bool> done) override { requests.emplace_back(ad, done); }
    bool isLoaded(RewardedAd ad) const override { return loaded.contains(ad); }
    void show(RewardedAd ad, Reply<bool> done) override {
        videos.push_back(ad);
        loaded.erase(ad);
        endVideo = done;
    }
    void request(InterstitialAd) override {}
    bool canShow(InterstitialAd) const override { return true; }
    void show(InterstitialAd ad, Reply<>) override { interstitials.push_back(ad); }
    /// Answers all requests to load this advert.
    void answerRequests(RewardedAd requested, bool isLoaded) {
        if (isLoaded) loaded.insert(requested);
        for (auto& [ad, done] : requests)
            if (ad == requested) done(isLoaded);
    }

    std::set<RewardedAd> loaded;
    std::vector<std::pair<RewardedAd, Reply<bool>>> requests;
    std::vector<RewardedAd> videos; ///< the videos that were shown
    std::vector<InterstitialAd> interstitials;
    static constexpr bool Watched = true, Aborted = false; ///< arguments of `endVideo`
    Reply<bool> endVideo;
};

struct GameOverChallengeTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    FakeConnection& connection = (installGame(game), game.make<FakeConnection>());
    Adverts& ads = game.make<Adverts>();
    std::vector<std::string>& events = game.make<FakeAnalytics>().events;
    std::vector<std::string>& developersLog = game.make<LevelReports>().all;
    std::vector<std::string>& toasts = game.make<RecordedToasts>().all;
    std::vector<std::string>& sounds = game.make<FakeAudio>().calls;
    Ref<GameOverChallenge> result;
    /// How often the player has left the result for the map, has continued the level with extra shots, and
    /// has opened another scene.
    int exits = 0, continuations = 0, scenesOpened = 0;

    GameOverChallengeTest() {
        for (auto* name : {LevelScene, MapScene, HomeScene})
            game.scenes().add(name, [this](Object&) { ++scenesOpened; });
    }
    /// Opens the result of this level. Without stars, the level is lost.
    void openResult(EndedLevel level) {
        result = &level.open();
        for (auto* exit : {&result->endBtnAction, &result->onBack}) *exit = [this] { ++exits; };
        result->onContinued = [this] { ++continuations; };
        exits = continuations = scenesOpened = 0;
        for (auto* list : {&events, &developersLog, &toasts, &sounds}) list->clear();
        ads.requests.clear();
        ads.videos.clear();
        wait(0.02);
    }
    void wait(double seconds) {
        for (long frames = std::lround(seconds * 50); frames > 0; --frames) game.tick(0.02, 0);
    }
    /// The offer of extra shots for a video, which is shown after a loss.
    GameOverChallenge::Offer& offer() { return result->gocLose.offer; }
    long timesPlayed(const std::string& clip) { return std::ranges::count(sounds, "over " + clip); }
    const std::string& scene() { return game.scenes().active(); }
};

// --- After a win

TEST_F(GameOverChallengeTest, StarsAppearOneByOneWithASound) {
    for (int stars : {1, 2, 3}) {
        SCOPED_TRACE(stars);
        levelManager().CanShowReviewPopup = false;
        openResult({.position = 17, .stars = stars, .shotsLeft = 4});
        auto& won = result->gocWin;
        wait(1.4);
        EXPECT_EQ(result->entrance, GameOverChallenge::Unseen) << "the animation begins after 1.5 s";
        EXPECT_FALSE(won.skipBtn.press() || won.NextBtn.press() || levelManager().CanShowReviewPopup);

        wait(0.5);
        for (int landed = 1; landed <= stars; ++landed) {
            wait(0.5);
            EXPECT_EQ(won.starsShown, landed);
            EXPECT_EQ(timesPlayed("star-pop"), landed);
            EXPECT_FALSE(won.NextBtn.canTouch());
        }

        wait(1);
        EXPECT_EQ(timesPlayed("star-pop"), stars);
        EXPECT_EQ(timesPlayed("level-complete"), 1);
        EXPECT_EQ(won.confetti, stars > 1) << "there is confetti for two or three stars";
        EXPECT_TRUE(won.NextBtn.canTouch() && result->endGameBtn.canTouch());
        EXPECT_FALSE(result->gocLose.RetryBtn.canTouch()) << "only after a loss";
        EXPECT_TRUE(levelManager().CanShowReviewPopup);
        EXPECT_EQ(result->LevelNumber.text(), "LEVEL 17");
        EXPECT_EQ(result->leftover.shots, 4);
    }
}

TEST_F(GameOverChallengeTest, WinIsReportedAndShowsAnAdvert) {
    Prefs::TutorialAB = "B";   // only this test group logs the event "FTU_2_First_Game_complete"
    Prefs::FTU_2_Gameplay = 2; // the first shot of the player's first match is logged, but not yet its end
    openResult({.position = 15, .stars = 1});
    EXPECT_THAT(events, ElementsAre("level_end level_name=BOSS LEVEL",
                                    "GAME_COMPLETE mode=level submode=BOSS LEVEL result=Win",
                                    "FTU_2_First_Game_complete Game_Made=Level"));
    EXPECT_THAT(developersLog, ElementsAre("match over"));
    EXPECT_THAT(ads.interstitials, ElementsAre(InterstitialAd::LevelSuccess));

    openResult({.position = 16, .stars = 0});
    EXPECT_THAT(events, ElementsAre("GAME_COMPLETE mode=level submode=LEVEL 16 result=Lose"));
    EXPECT_EQ(ads.interstitials.size(), 1) << "no advert after a loss";
}

TEST_F(GameOverChallengeTest, TapSkipsTheAnimationAndASecondTapIsIgnored) {
    openResult({.position = 15, .stars = 3});
    wait(1.6); // until the animation has begun
    ASSERT_TRUE(result->gocWin.skipBtn.press());
    EXPECT_EQ(result->gocWin.starsShown, 3);
    wait(0.1);
    EXPECT_FALSE(result->gocWin.NextBtn.press() || result->endGameBtn.press())
        << "a second tap on the animation must not press a button that has just appeared";

    wait(0.2);
    EXPECT_TRUE(result->gocWin.NextBtn.canTouch());
    wait(5);
    EXPECT_EQ(result->entrance, GameOverChallenge::Ways) << "the animation doesn't continue";
    EXPECT_EQ(timesPlayed("star-pop"), 1) << "one sound for all three stars";
}

TEST_F(GameOverChallengeTest, NextOpensTheNextLevelOrHomeAfterTheLastBlock) {
    // Players of the test group "A" start the next level immediately. The others return to the map first. The
    // level at position 31 ends the last complete block of levels.
    struct {
        int position;
        const char *testGroup, *caption, *opens;
        int selectedLevel;
    } cases[] = {
        {.position = 14, .testGroup = "A", .caption = "NEXT", .opens = LevelScene, .selectedLevel = 15},
        {.position = 15, .testGroup = "A", .caption = "NEXT", .opens = LevelScene, .selectedLevel = 16},
        {.position = 3, .testGroup = "B", .caption = "NEXT", .opens = MapScene, .selectedLevel = 4},
        {.position = 31, .testGroup = "A", .caption = "HOME", .opens = HomeScene, .selectedLevel = 31},
        {.position = 31, .testGroup = "B", .caption = "HOME", .opens = HomeScene, .selectedLevel = 31},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.position) + c.testGroup);
        find<RemoteConfigManager>()->AB_TEST = c.testGroup;
        levelManager().IsComingFromGame = false;
        openResult({.position = c.position, .stars = 2});
        wait(5);
        EXPECT_EQ(result->gocWin.NextText.term(), c.caption);

        ASSERT_TRUE(result->gocWin.NextBtn.press());
        result->gocWin.NextBtn.press(); // further presses are ignored
        result->endGameBtn.press();
        wait(1);
        EXPECT_EQ(scene(), c.opens);
        EXPECT_EQ(scenesOpened + exits, 1);
        EXPECT_EQ(levelManager().SelectedLevel, c.selectedLevel);
        EXPECT_EQ(levelManager().IsComingFromGame, scene() == MapScene) << "the map offers the next level";
    }
}

TEST_F(GameOverChallengeTest, BackKeyAndMapButtonCloseTheResultOnce) {
    openResult({.stars = 3});
    EXPECT_TRUE(game.back()) << "the back key also works before the result is visible";
    EXPECT_TRUE(game.back());
    EXPECT_EQ(exits, 1);

    openResult({.tokensLeft = 1});
    ASSERT_TRUE(result->endGameBtn.press());
    game.back();
    result->gocLose.RetryBtn.press();
    wait(1);
    EXPECT_EQ(exits + scenesOpened, 1) << "only the first button that was pressed counts";
}

// --- After a loss

// "So close" is for players who have left about a third of the tokens or fewer.
TEST_F(GameOverChallengeTest, SoCloseIsShownOnlyWithFewTokensLeft) {
    struct {
        int tokens, tokensLeft;
        const char* headline;
    } cases[] = {{.tokens = 1, .tokensLeft = 1, .headline = "Out_of_shots"},
                 {.tokens = 2, .tokensLeft = 1, .headline = "So_close"},
                 {.tokens = 9, .tokensLeft = 3, .headline = "So_close"},
                 {.tokens = 9, .tokensLeft = 4, .headline = "Out_of_shots"}};
    for (auto& c : cases) {
        openResult({.tokens = c.tokens, .tokensLeft = c.tokensLeft});
        EXPECT_EQ(result->headline.term(), c.headline) << c.tokensLeft << " of " << c.tokens;
        EXPECT_EQ(result->leftover.black + result->leftover.white, c.tokensLeft);
    }
}

TEST_F(GameOverChallengeTest, VideoOfferDependsOnAdvertsAndConnection) {
    // Only the test group "A" has a countdown. It starts only if a video is already loaded.
    struct {
        const char *name, *testGroup;
        bool isOnline, isVideoLoaded, hasOffer, hasCountdown;
        bool isReported; ///< as available. Otherwise, the sound of a loss is played
        size_t requests; ///< to load a video
    } cases[] = {
        {.name = "with a countdown",
         .testGroup = "A",
         .isOnline = true,
         .isVideoLoaded = true,
         .hasOffer = true,
         .hasCountdown = true,
         .isReported = true},
        {.name = "nothing loaded",
         .testGroup = "A",
         .isOnline = true,
         .hasOffer = true,
         .requests = 2}, // for the best-paid advert and the own one
        {.name = "without a countdown",
         .testGroup = "B",
         .isOnline = true,
         .hasOffer = true,
         .isReported = true},
        {.name = "offline", .testGroup = "A", .isVideoLoaded = true},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        Prefs::LevelGameOverAb = c.testGroup;
        connection.isUp = c.isOnline;
        ads.loaded = {};
        if (c.isVideoLoaded) ads.loaded = {Own};
        openResult({.tokensLeft = 2});
        wait(0.3);
        EXPECT_EQ(offer().gocWatchBtn.canTouch(), c.hasOffer);
        EXPECT_EQ(offer().gocLoseTimer.shown(), c.hasCountdown);
        EXPECT_EQ(std::ranges::count(events, "rewarded_available extraLife"), c.isReported);
        EXPECT_EQ(timesPlayed("level-failed"), !c.isReported);
        EXPECT_EQ(ads.requests.size(), c.requests);
        EXPECT_TRUE(result->gocLose.RetryBtn.canTouch() && result->endGameBtn.canTouch());
    }

    connection.isUp = true;
    ads.destroy();
    result = &EndedLevel{.tokensLeft = 2}.open();
    wait(0.1);
    EXPECT_FALSE(offer().shown()) << "a game without adverts";
}

TEST_F(GameOverChallengeTest, OfferStaysAfterItsCountdownAndAddsTheShotsOnce) {
    Prefs::TutorialSession = true; // the first session of a new player logs the event "FTU_Level_1_Video"
    campaignStats().level = 4;     // the level at position 4 isn't won yet
    ads.loaded = {Own, BestPaid};
    openResult({.position = 4, .tokensLeft = 1});
    std::string countdown;
    offer().timeLeft.onChange.connect(result.get(), [&](double) {
        if (auto& second = offer().gocLoseTimer.text(); !countdown.ends_with(second)) countdown += second;
    });
    wait(5.9);
    EXPECT_TRUE(countdown.ends_with("543210")) << countdown;
    EXPECT_TRUE(offer().gocLoseTimer.shown());
    wait(0.2);
    EXPECT_FALSE(offer().gocLoseTimer.shown());

    events.clear();
    ASSERT_TRUE(offer().gocWatchBtn.press());
    offer().gocWatchBtn.press(); // further presses are ignored
    result->gocLose.RetryBtn.press();
    game.back();
    EXPECT_THAT(ads.videos, ElementsAre(BestPaid));

    ads.endVideo(Adverts::Watched);
    wait(0.5);
    EXPECT_FALSE(result);
    EXPECT_EQ(continuations, 1);
    EXPECT_EQ(exits + scenesOpened, 0);
    EXPECT_THAT(events, ElementsAre("rewarded_opt_in extraLife", "WATCH_VIDEO level=LEVEL 5",
                                    "Rewarded_Ad_LO", "FTU_Level_1_Video", "rewarded_completed extraLife",
                                    "earned 2 shot LevelGameOver ads"));
    EXPECT_THAT(developersLog, ElementsAre("match over", "loss and continuation of level 4"));
}

TEST_F(GameOverChallengeTest, AbortedVideoCanBeRepeatedAndALateVideoCounts) {
    campaignStats().level = 9;
    ads.loaded = {Own, BestPaid};
    openResult({.position = 4, .tokensLeft = 1});
    offer().gocWatchBtn.press();
    ads.endVideo(Adverts::Aborted);
    wait(0.1);
    EXPECT_EQ(events.back(), "rewarded_failed extraLife");
    EXPECT_FALSE(offer().gocLoseTimer.shown()) << "the countdown doesn't start again";

    offer().gocWatchBtn.press();
    EXPECT_THAT(ads.videos, ElementsAre(BestPaid, Own)) << "the best-paid one was already shown";
    wait(60);
    ads.endVideo(Adverts::Watched);
    wait(0.1);
    EXPECT_EQ(continuations, 1);
    EXPECT_THAT(developersLog, ElementsAre("match over")) << "no report for a level that was won before";
}

TEST_F(GameOverChallengeTest, VideoThatNeverOpensDoesNotBlockThePlayer) {
    ads.loaded = {Own};
    openResult({.tokensLeft = 1});
    offer().gocWatchBtn.press();
    wait(5.1); // for 5 s, the screen waits for the video
    game.back();
    EXPECT_EQ(exits, 1) << "the player can leave again";
}

TEST_F(GameOverChallengeTest, TapLoadsAMissingVideo) {
    auto pressTwice = [&] {
        events.clear();
        toasts.clear();
        ads.requests.clear();
        ASSERT_TRUE(offer().gocWatchBtn.press() && offer().gocWatchBtn.press());
        wait(0.3);
        EXPECT_EQ(ads.requests.size(), 2) << "one for each advert";
    };
    auto expectFailure = [&] {
        EXPECT_THAT(events, ElementsAre("rewarded_opt_in extraLife", "rewarded_failed extraLife"));
        EXPECT_THAT(toasts, ElementsAre("NO_ADS_AVAILABLE"));
        EXPECT_FALSE(offer().adLoading.IsActive());
    };
    openResult({.tokensLeft = 1});
    wait(1);

    // Both adverts can't be loaded.
    pressTwice();
    ads.answerRequests(BestPaid, /*isLoaded=*/false);
    wait(1);
    EXPECT_TRUE(offer().adLoading.IsActive());
    ads.answerRequests(Own, /*isLoaded=*/false);
    wait(0.1);
    expectFailure();

    // An advert is loaded only after the timeout of 10 s.
    pressTwice();
    wait(9.6);
    EXPECT_TRUE(offer().adLoading.IsActive());
    wait(0.2);
    ads.answerRequests(Own, /*isLoaded=*/true);
    wait(0.1);
    expectFailure();
    EXPECT_THAT(ads.videos, IsEmpty());

    // Both adverts are loaded. The first one is shown, and the second one isn't.
    ads.loaded = {};
    pressTwice();
    ads.answerRequests(Own, /*isLoaded=*/true);
    wait(0.1);
    ads.answerRequests(BestPaid, /*isLoaded=*/true);
    wait(20);
    EXPECT_THAT(ads.videos, ElementsAre(Own));
    EXPECT_THAT(toasts, IsEmpty());
}

TEST_F(GameOverChallengeTest, RetryStartsTheLevelOnceAfterThePowerAimVideo) {
    // These preferences enable power aims. Players without one can watch a video for one before a level.
    Prefs::IsPowerUp_Active = true;
    Prefs::PowerUPOn = true;
    soloStats().total_PowerAim = 0;
    ads.loaded = {RewardedAd::PowerUpInterstitial};
    Prefs::TutorialSession = true; // the first session of a new player logs the event "FTU_Level_1_Retry"
    campaignStats().level = 4;
    openResult({.position = 4, .tokensLeft = 1});
    offer().gocWatchBtn.press(); // begins to load an advert for extra shots
    ASSERT_TRUE(result->gocLose.RetryBtn.press());
    result->gocLose.RetryBtn.press();
    wait(0.5);
    ads.answerRequests(Own, /*isLoaded=*/true); // this advert, which the player no longer wants
    wait(5);
    EXPECT_THAT(ads.videos, ElementsAre(RewardedAd::PowerUpInterstitial));

    // The game is paused during the video.
    game.pauseTime(&ads);
    wait(30);
    EXPECT_EQ(scenesOpened, 0);
    ads.endVideo(Adverts::Watched);
    game.resumeTime(&ads);
    wait(10);
    EXPECT_EQ(scene(), LevelScene);
    EXPECT_EQ(scenesOpened, 1);
    EXPECT_EQ(levelManager().SelectedLevel, 4);
    EXPECT_EQ(soloStats().total_PowerAim, 1) << "the reward for the video";
    EXPECT_THAT(events, Contains("FTU_Level_1_Retry").Times(1));
}

TEST_F(GameOverChallengeTest, VideoThatEndsTooLatePaysForTheNextLevel) {
    ads.loaded = {Own};
    openResult({.position = 3});
    ASSERT_TRUE(offer().gocWatchBtn.press());
    wait(5.1); // the video doesn't open in time
    ASSERT_TRUE(result->endGameBtn.press());
    result->destroy();
    ads.endVideo(Adverts::Watched);
    wait(0.1);

    // The next lost level offers the shots that the player has earned, even without a connection.
    connection.isUp = false;
    openResult({.position = 4});
    ASSERT_TRUE(offer().gocWatchBtn.press());
    EXPECT_EQ(continuations, 1) << "the level continues without a second video";
    wait(0.1);
    openResult({.position = 4});
    EXPECT_FALSE(offer().shown()) << "the shots are given only once";
}

} // namespace
