#include "FakeAnalytics.h"
#include "FakeAudio.h"
#include "FakeConnection.h"
#include "Game.h"
#include "ToldToasts.h"
#include "backend/config/RemoteConfigManager.h"
#include "levels/LevelReports.h"
#include "levels/result/EndedLevel.h"
#include "match/aim/AimPrefs.h"
#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"

#include <gmock/gmock.h>

#include <set>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto BestPaid = RewardedAd::HigheCpm, Own = RewardedAd::LevelGameOver;

struct Adverts : Object, Ads {
    Adverts() { standIn<Ads>(*this); }
    void load(RewardedAd ad, Reply<bool> done) override { asked.emplace_back(ad, done); }
    bool isLoaded(RewardedAd ad) const override { return loaded.contains(ad); }
    void show(RewardedAd ad, Reply<bool> done) override {
        shown.push_back(ad);
        loaded.erase(ad);
        running = done;
    }
    void request(InterstitialAd) override {}
    bool canShow(InterstitialAd) const override { return true; }
    void show(InterstitialAd ad, Reply<>) override { between.push_back(ad); }
    /// Answers all requests to load the advert `which`. `isThere` is true if the advert was loaded.
    void answer(RewardedAd which, bool isThere) {
        if (isThere) loaded.insert(which);
        for (auto& [ad, done] : asked)
            if (ad == which) done(isThere);
    }

    std::set<RewardedAd> loaded;
    std::vector<std::pair<RewardedAd, Reply<bool>>> asked;
    std::vector<RewardedAd> shown;
    std::vector<InterstitialAd> between;
    Reply<bool> running;
};

struct GameOverChallengeTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    FakeConnection& connection = (installGame(game), game.make<FakeConnection>());
    Adverts& ads = game.make<Adverts>();
    std::vector<std::string>& events = game.make<FakeAnalytics>().events;
    std::vector<std::string>& rows = game.make<LevelReports>().all;
    std::vector<std::string>& toasts = game.make<ToldToasts>().all;
    std::vector<std::string>& heard = game.make<FakeAudio>().heard;
    Ref<GameOverChallenge> result;
    int ended = 0, continued = 0, scenesOpened = 0;

    GameOverChallengeTest() {
        for (auto* name :
             {SceneManager::Game_Level, SceneManager::levelSceneName, SceneManager::maineMenuSceneName2})
            game.scenes().add(name, [this](Object&) { ++scenesOpened; });
    }
    void open(EndedLevel level) {
        result = &level.open();
        for (auto* way : {&result->endBtnAction, &result->onBack}) *way = [this] { ++ended; };
        result->onContinued = [this] { ++continued; };
        ended = continued = scenesOpened = 0;
        for (auto* list : {&events, &rows, &toasts, &heard}) list->clear();
        ads.asked.clear();
        ads.shown.clear();
        wait(0.02);
    }
    void wait(double seconds) {
        for (long frames = std::lround(seconds * 50); frames > 0; --frames) game.tick(0.02, 0);
    }
    GameOverChallenge::Offer& offer() { return result->gocLose.offer; }
    long times(const std::string& clip) { return std::ranges::count(heard, "over " + clip); }
    const std::string& scene() { return game.scenes().active(); }
};

// --- After a win

TEST_F(GameOverChallengeTest, StarsAppearOneByOneWithASound) {
    for (int stars : {1, 2, 3}) {
        SCOPED_TRACE(stars);
        levelManager().CanShowReviewPopup = false;
        open({.position = 17, .stars = stars, .shotsLeft = 4});
        auto& won = result->gocWin;
        wait(1.4);
        EXPECT_EQ(result->entrance, GameOverChallenge::Unseen);
        EXPECT_FALSE(won.skipBtn.press() || won.NextBtn.press() || levelManager().CanShowReviewPopup);
        wait(0.5);
        for (int landed = 1; landed <= stars; ++landed) {
            wait(0.5);
            EXPECT_EQ(won.starsShown, landed);
            EXPECT_EQ(times("star-pop"), landed);
            EXPECT_FALSE(won.NextBtn.canTouch());
        }
        wait(1);
        EXPECT_EQ(times("star-pop"), stars);
        EXPECT_EQ(times("level-complete"), 1);
        EXPECT_EQ(won.confetti, stars > 1);
        EXPECT_TRUE(won.NextBtn.canTouch() && result->endGameBtn.canTouch());
        EXPECT_FALSE(result->gocLose.RetryBtn.canTouch());
        EXPECT_TRUE(levelManager().CanShowReviewPopup);
        EXPECT_EQ(result->LevelNumber.text(), "LEVEL 17");
        EXPECT_EQ(result->leftover.shots, 4);
    }
}

TEST_F(GameOverChallengeTest, WinIsReportedAndShowsAnAdvert) {
    Prefs::TutorialAB = "B";
    Prefs::FTU_2_Gameplay = 2;
    open({.position = 15, .stars = 1});
    EXPECT_THAT(events, ElementsAre("level_end level_name=BOSS LEVEL",
                                    "GAME_COMPLETE mode=level submode=BOSS LEVEL result=Win",
                                    "FTU_2_First_Game_complete Game_Made=Level"));
    EXPECT_THAT(rows, ElementsAre("over"));
    EXPECT_THAT(ads.between, ElementsAre(InterstitialAd::LevelSuccess));
    open({.position = 16});
    EXPECT_THAT(events, ElementsAre("GAME_COMPLETE mode=level submode=LEVEL 16 result=Lose"));
    EXPECT_EQ(ads.between.size(), 1);
}

TEST_F(GameOverChallengeTest, TapSkipsTheAnimationAndASecondTapIsIgnored) {
    open({.position = 15, .stars = 3});
    wait(1.6);
    ASSERT_TRUE(result->gocWin.skipBtn.press());
    EXPECT_EQ(result->gocWin.starsShown, 3);
    wait(0.1);
    EXPECT_FALSE(result->gocWin.NextBtn.press() || result->endGameBtn.press());
    wait(0.2);
    EXPECT_TRUE(result->gocWin.NextBtn.canTouch());
    wait(5);
    EXPECT_EQ(result->entrance, GameOverChallenge::Ways);
    EXPECT_EQ(times("star-pop"), 1);
}

TEST_F(GameOverChallengeTest, NextOpensTheNextLevelOrHomeAfterTheLastBlock) {
    struct Case {
        int position;
        const char *flow, *caption, *scene;
        int selected;
    };
    for (auto& c : {Case{14, "A", "NEXT", "Game_Level", 15}, Case{15, "A", "NEXT", "Game_Level", 16},
                    Case{3, "B", "NEXT", "LevelScene", 4}, Case{31, "A", "HOME", "MainMenu_NewUI", 31},
                    Case{31, "B", "HOME", "MainMenu_NewUI", 31}}) {
        SCOPED_TRACE(std::to_string(c.position) + c.flow);
        find<RemoteConfigManager>()->AB_TEST = c.flow;
        levelManager().IsComingFromGame = false;
        open({.position = c.position, .stars = 2});
        wait(5);
        EXPECT_EQ(result->gocWin.NextText.term(), c.caption);
        ASSERT_TRUE(result->gocWin.NextBtn.press());
        result->gocWin.NextBtn.press();
        result->endGameBtn.press();
        wait(1);
        EXPECT_EQ(scene(), c.scene);
        EXPECT_EQ(scenesOpened + ended, 1);
        EXPECT_EQ(levelManager().SelectedLevel, c.selected);
        EXPECT_EQ(levelManager().IsComingFromGame, scene() == "LevelScene");
    }
}

TEST_F(GameOverChallengeTest, BackKeyAndMapButtonCloseTheResultOnce) {
    open({.stars = 3});
    EXPECT_TRUE(game.back()) << "the back key also works before the result is visible";
    EXPECT_TRUE(game.back());
    EXPECT_EQ(ended, 1);
    open({.tokensLeft = 1});
    ASSERT_TRUE(result->endGameBtn.press());
    game.back();
    result->gocLose.RetryBtn.press();
    wait(1);
    EXPECT_EQ(ended + scenesOpened, 1);
}

// --- After a loss

TEST_F(GameOverChallengeTest, SoCloseIsShownOnlyWithFewTokensLeft) {
    for (auto [tokens, left, words] :
         {std::tuple{1, 1, "Out_of_shots"}, {2, 1, "So_close"}, {9, 3, "So_close"}, {9, 4, "Out_of_shots"}}) {
        open({.tokens = tokens, .tokensLeft = left});
        EXPECT_EQ(result->headline.term(), words) << left << " of " << tokens;
        EXPECT_EQ(result->leftover.black + result->leftover.white, left);
    }
}

TEST_F(GameOverChallengeTest, VideoOfferDependsOnAdvertsAndConnection) {
    struct Case {
        const char *name, *variant;
        bool online, ready, offered, counts, available;
        size_t loads;
    };
    for (auto& c : {Case{"with a countdown", "A", true, true, true, true, true, 0},
                    Case{"nothing loaded", "A", true, false, true, false, false, 2},
                    Case{"without a countdown", "B", true, false, true, false, true, 0},
                    Case{"offline", "A", false, true, false, false, false, 0}}) {
        SCOPED_TRACE(c.name);
        Prefs::LevelGameOverAb = c.variant;
        connection.isUp = c.online;
        ads.loaded = {};
        if (c.ready) ads.loaded = {Own};
        open({.tokensLeft = 2});
        wait(0.3);
        EXPECT_EQ(offer().gocWatchBtn.canTouch(), c.offered);
        EXPECT_EQ(offer().gocLoseTimer.shown(), c.counts);
        EXPECT_EQ(std::ranges::count(events, "rewarded_available extraLife"), c.available);
        EXPECT_EQ(times("level-failed"), !c.available);
        EXPECT_EQ(ads.asked.size(), c.loads);
        EXPECT_TRUE(result->gocLose.RetryBtn.canTouch() && result->endGameBtn.canTouch());
    }
    connection.isUp = true;
    ads.destroy();
    result = &EndedLevel{.tokensLeft = 2}.open();
    wait(0.1);
    EXPECT_FALSE(offer().shown()) << "a game without adverts";
}

TEST_F(GameOverChallengeTest, OfferStaysAfterItsCountdownAndAddsTheShotsOnce) {
    Prefs::TutorialSession = true;
    campaignStats().level = 4;
    ads.loaded = {Own, BestPaid};
    open({.position = 4, .tokensLeft = 1});
    std::string counted;
    offer().timeLeft.onChange.connect(result.get(), [&](double) {
        if (auto& now = offer().gocLoseTimer.text(); !counted.ends_with(now)) counted += now;
    });
    wait(5.9);
    EXPECT_TRUE(counted.ends_with("543210")) << counted;
    EXPECT_TRUE(offer().gocLoseTimer.shown());
    wait(0.2);
    EXPECT_FALSE(offer().gocLoseTimer.shown());

    events.clear();
    ASSERT_TRUE(offer().gocWatchBtn.press());
    offer().gocWatchBtn.press();
    result->gocLose.RetryBtn.press();
    game.back();
    EXPECT_THAT(ads.shown, ElementsAre(BestPaid));
    ads.running(true);
    wait(0.5);
    EXPECT_FALSE(result);
    EXPECT_EQ(continued, 1);
    EXPECT_EQ(ended + scenesOpened, 0);
    EXPECT_THAT(events, ElementsAre("rewarded_opt_in extraLife", "WATCH_VIDEO level=LEVEL 5",
                                    "Rewarded_Ad_LO", "FTU_Level_1_Video", "rewarded_completed extraLife",
                                    "earned 2 shot LevelGameOver ads"));
    EXPECT_THAT(rows, ElementsAre("over", "LL 4"));
}

TEST_F(GameOverChallengeTest, AbortedVideoCanBeRepeatedAndALateVideoCounts) {
    campaignStats().level = 9;
    ads.loaded = {Own, BestPaid};
    open({.position = 4, .tokensLeft = 1});
    offer().gocWatchBtn.press();
    ads.running(false);
    wait(0.1);
    EXPECT_EQ(events.back(), "rewarded_failed extraLife");
    EXPECT_FALSE(offer().gocLoseTimer.shown());
    offer().gocWatchBtn.press();
    EXPECT_THAT(ads.shown, ElementsAre(BestPaid, Own));
    wait(60);
    ads.running(true);
    wait(0.1);
    EXPECT_EQ(continued, 1);
    EXPECT_THAT(rows, ElementsAre("over")) << "no report for a level that was won before";
}

TEST_F(GameOverChallengeTest, VideoThatNeverOpensDoesNotBlockThePlayer) {
    ads.loaded = {Own};
    open({.tokensLeft = 1});
    offer().gocWatchBtn.press();
    wait(5.1);
    game.back();
    EXPECT_EQ(ended, 1);
}

TEST_F(GameOverChallengeTest, TapLoadsAMissingVideo) {
    auto press = [&] {
        events.clear();
        toasts.clear();
        ads.asked.clear();
        ASSERT_TRUE(offer().gocWatchBtn.press() && offer().gocWatchBtn.press());
        wait(0.3);
        EXPECT_EQ(ads.asked.size(), 2);
    };
    auto expectFailure = [&] {
        EXPECT_THAT(events, ElementsAre("rewarded_opt_in extraLife", "rewarded_failed extraLife"));
        EXPECT_THAT(toasts, ElementsAre("NO_ADS_AVAILABLE"));
        EXPECT_FALSE(offer().adLoading.IsActive());
    };
    open({.tokensLeft = 1});
    wait(1);

    press();
    ads.answer(BestPaid, false);
    wait(1);
    EXPECT_TRUE(offer().adLoading.IsActive());
    ads.answer(Own, false);
    wait(0.1);
    expectFailure();

    press();
    wait(9.6);
    EXPECT_TRUE(offer().adLoading.IsActive());
    wait(0.2);
    ads.answer(Own, true); // arrives after the timeout
    wait(0.1);
    expectFailure();
    EXPECT_THAT(ads.shown, IsEmpty());

    ads.loaded = {};
    press();
    ads.answer(Own, true);
    wait(0.1);
    ads.answer(BestPaid, true);
    wait(20);
    EXPECT_THAT(ads.shown, ElementsAre(Own));
    EXPECT_THAT(toasts, IsEmpty());
}

TEST_F(GameOverChallengeTest, RetryStartsTheLevelOnceAfterThePowerAimVideo) {
    Prefs::IsPowerUp_Active = true;
    Prefs::PowerUPOn = true;
    Prefs::TutorialSession = true;
    campaignStats().level = 4;
    soloStats().total_PowerAim = 0;
    ads.loaded = {RewardedAd::PowerUpInterstitial};
    open({.position = 4, .tokensLeft = 1});
    offer().gocWatchBtn.press();
    ASSERT_TRUE(result->gocLose.RetryBtn.press());
    result->gocLose.RetryBtn.press();
    wait(0.5);
    ads.answer(Own, true); // an advert for extra shots, which the player no longer wants
    wait(5);
    EXPECT_THAT(ads.shown, ElementsAre(RewardedAd::PowerUpInterstitial));
    game.pauseTime(&ads);
    wait(30);
    EXPECT_EQ(scenesOpened, 0);
    ads.running(true);
    game.resumeTime(&ads);
    wait(10);
    EXPECT_EQ(scene(), "Game_Level");
    EXPECT_EQ(scenesOpened, 1);
    EXPECT_EQ(levelManager().SelectedLevel, 4);
    EXPECT_EQ(soloStats().total_PowerAim, 1);
    EXPECT_THAT(events, Contains("FTU_Level_1_Retry").Times(1));
}

TEST_F(GameOverChallengeTest, VideoThatEndsTooLatePaysForTheNextLevel) {
    ads.loaded = {Own};
    open({.position = 3});
    ASSERT_TRUE(offer().gocWatchBtn.press());
    wait(5.1); // the video doesn't open in time
    ASSERT_TRUE(result->endGameBtn.press());
    result->destroy();
    ads.running(true);
    wait(0.1);

    connection.isUp = false;
    open({.position = 4});
    ASSERT_TRUE(offer().gocWatchBtn.press());
    EXPECT_EQ(continued, 1);
    wait(0.1);
    open({.position = 4});
    EXPECT_FALSE(offer().shown());
}

} // namespace
