#include "rooms/result/GameOverMultiplayer.h"

#include "Game.h"
#include "backend/hub/FirebaseHelper.h"
#include "rooms/result/EndedMatch.h"
#include "shared/CommonUtill.h"
#include "shell/SceneManager.h"

#include <gmock/gmock.h>

namespace {

struct EndedMatch {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    GameOverMultiplayer* result;

    explicit EndedMatch(bool won, bool isPrivate = false) {
        installGame(game);
        result = &openResult(won, false, isPrivate);
    }
    void step(double seconds) {
        for (int frames = int(seconds * 60 + 0.5); frames > 0; --frames) game.tick(1 / 60., 0);
    }
};

TEST(GameOverMultiplayerTest, CountsFromTheBalanceBeforeTheMatchToTheOneAfterIt) {
    EndedMatch won(true);
    auto& result = *won.result;
    std::vector<std::string> coins{result.coins.text()}, xp{result.level.xp.text()};
    for (int frame = 0; frame < 60 * 5; ++frame) {
        won.step(1 / 60.);
        if (result.coins.text() != coins.back()) coins.push_back(result.coins.text());
        if (result.level.xp.text() != xp.back()) xp.push_back(result.level.xp.text());
    }
    EXPECT_EQ(coins.front(), "12.35M");
    EXPECT_EQ(coins.back(), "13.58M");
    EXPECT_GT(coins.size(), 20u);
    EXPECT_THAT(xp, testing::ElementsAre("950/1500", "1030/1500"));
}

TEST(GameOverMultiplayerTest, ALoserSeesWhatHeHasAndWhatTheOtherGets) {
    EndedMatch lost(false);
    EXPECT_EQ(lost.result->coins.text(), "12.35M");
    EXPECT_EQ(lost.result->WinAmount.text(), "1.23M");
    lost.step(5);
    EXPECT_EQ(lost.result->coins.text(), "12.35M");
    userPrefs().PlayerStats().multiplayerStats.totalCoins = 26000;
    hub().set_Coin_Event();
    EXPECT_EQ(lost.result->coins.text(), "26K");
}

TEST(GameOverMultiplayerTest, HomeIsOpenAtAnyMoment) {
    for (double after : {0.0, 0.3, 1.9, 8.0})
        for (bool afterReplay : {false, true}) {
            SCOPED_TRACE(after);
            EndedMatch match(true);
            match.step(after);
            if (afterReplay) {
                ASSERT_TRUE(match.result->ReplayBtn.press());
                match.step(0.5);
            }
            ASSERT_TRUE(match.result->HomeBtn.press());
            match.step(2);
            EXPECT_EQ(match.game.scenes().active(), SceneManager::maineMenuSceneName2);
            EXPECT_EQ(match.game.failures(), 0);
        }
}

TEST(GameOverMultiplayerTest, AnotherMatchNeedsItsFee) {
    for (int missing : {0, 1}) {
        EndedMatch match(false);
        auto fee = CommonUtill::getCoinFromBetId(Prefs::Selected_BetID).value();
        userPrefs().PlayerStats().multiplayerStats.totalCoins = fee - missing;
        ASSERT_TRUE(match.result->ReplayBtn.press());
        EXPECT_EQ(match.result->ReplayBtn.interactable, missing == 1);
        match.step(0.9);
        auto& scene = match.game.scenes().active();
        EXPECT_EQ(scene, "OnlineTable") << "the opponent has a moment to see it";
        match.step(0.3);
        EXPECT_EQ(scene, missing ? "OnlineTable" : SceneManager::onlineMatchSceneName1);
        EXPECT_EQ(match.game.failures(), 0);
    }
}

TEST(GameOverMultiplayerTest, ShowsForAWhileThatTheOpponentWantsToPlayAgain) {
    EndedMatch match(true);
    match.game.find<SideChannels>()->onReplayCall();
    match.step(5.5);
    EXPECT_TRUE(match.result->replayCallout.shown());
    match.step(1);
    EXPECT_FALSE(match.result->replayCallout.shown());
}

TEST(GameOverMultiplayerTest, APrivateMatchIsSharedInPlaceOfPlayedAgain) {
    for (bool isPrivate : {false, true}) {
        EndedMatch match(false, isPrivate);
        EXPECT_EQ(match.result->ReplayBtn.shown(), !isPrivate);
        EXPECT_EQ(match.result->sharing.shown(), isPrivate);
    }
}

} // namespace
