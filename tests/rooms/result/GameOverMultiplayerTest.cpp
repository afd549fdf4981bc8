#include "rooms/result/GameOverMultiplayer.h"

#include "FakeAnalytics.h"
#include "backend/hub/FirebaseHelper.h"
#include "rooms/result/EndedMatch.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shell/SceneManager.h"

#include <gmock/gmock.h>

namespace {

TEST(GameOverMultiplayerTest, CountsFromTheBalanceBeforeTheMatchToTheOneAfterIt) {
    EndedMatch won(true);
    auto& result = won.result;
    std::vector<std::string> coins{result.coins.text()}, xp{result.level.xp.text()};
    for (int frame = 0; frame < 60 * 5; ++frame) {
        won.step();
        if (result.coins.text() != coins.back()) coins.push_back(result.coins.text());
        if (result.level.xp.text() != xp.back()) xp.push_back(result.level.xp.text());
    }
    EXPECT_EQ(coins.front(), "25K");
    EXPECT_EQ(coins.back(), "34K");
    EXPECT_GT(coins.size(), 20u);
    EXPECT_THAT(xp, testing::ElementsAre("75/200", "155/200"));

    EndedMatch lost(false);
    EXPECT_EQ(lost.result.coins.text(), "25K");
    EXPECT_EQ(lost.result.WinAmount.text(), "9000") << "the winner's";
    lost.step(5);
    EXPECT_EQ(lost.result.coins.text(), "25K");
    userPrefs().PlayerStats().multiplayerStats.totalCoins = 26000;
    hub().set_Coin_Event();
    EXPECT_EQ(lost.result.coins.text(), "26K");
}

TEST(GameOverMultiplayerTest, HomeIsOpenAtAnyMoment) {
    for (double after : {0.0, 0.3, 1.9, 8.0})
        for (bool afterReplay : {false, true}) {
            SCOPED_TRACE(after);
            EndedMatch match(true);
            localStorage().setPsNodeData("{}");
            match.step(after);
            if (afterReplay) {
                ASSERT_TRUE(match.result.ReplayBtn.press());
                match.step(0.5);
            }
            ASSERT_TRUE(match.result.HomeBtn.press());
            match.step(2);
            EXPECT_EQ(match.game.scenes().active(), SceneManager::maineMenuSceneName2);
            EXPECT_EQ(localStorage().getPsNodeData(), "") << "no way back into the match";
            EXPECT_EQ(match.game.failures(), 0);
        }
}

TEST(GameOverMultiplayerTest, AnotherMatchNeedsItsFee) {
    for (int short_ : {0, 1}) {
        EndedMatch match(false);
        auto& scenes = match.game.scenes();
        if (!scenes.has(SceneManager::onlineMatchSceneName1))
            scenes.add(SceneManager::onlineMatchSceneName1, [](Object&) {});
        auto fee = CommonUtill::getCoinFromBetId(Prefs::Selected_BetID).value();
        userPrefs().PlayerStats().multiplayerStats.totalCoins = fee - short_;
        ASSERT_TRUE(match.result.ReplayBtn.press());
        EXPECT_EQ(match.result.ReplayBtn.interactable, short_ == 1);
        match.step(0.9);
        EXPECT_NE(scenes.active(), SceneManager::onlineMatchSceneName1)
            << "the opponent has a moment to see it";
        match.step(0.3);
        EXPECT_EQ(scenes.active() == SceneManager::onlineMatchSceneName1, short_ == 0);
    }
}

TEST(GameOverMultiplayerTest, ShowsForAWhileThatTheOpponentWantsToPlayAgain) {
    EndedMatch match(true);
    match.link.sideChannels.onReplayCall();
    match.step(5.5);
    EXPECT_TRUE(match.result.replayCallout.shown());
    match.step(1);
    EXPECT_FALSE(match.result.replayCallout.shown());
}

TEST(GameOverMultiplayerTest, APrivateMatchIsSharedInPlaceOfPlayedAgain) {
    EndedMatch match(false, true);
    EXPECT_FALSE(match.result.ReplayBtn.shown());
    EXPECT_TRUE(match.result.sharing.shown());
    EndedMatch random(false);
    EXPECT_TRUE(random.result.ReplayBtn.shown());
    EXPECT_FALSE(random.result.sharing.shown());
}

} // namespace
