#include "backend/login/SignInWorld.h"

#include "backend/hub/StatsSync.h"
#include "levels/catalogue/LevelManager.h"
#include "levels/catalogue/LevelProgress.h"
#include "records/ChallengeStats_Node.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"

using LevelProgress::saveWin;

namespace {

struct Progress : SignInWorld {
    /// Progress in the campaign: the level reached, the sum of stars, and the stars of each level.
    using Standing = std::tuple<int, int, std::vector<int>>;

    static Standing of(const ChallengeStats_Node& campaign) {
        return {campaign.level, campaign.starCollected, campaign.starList};
    }
    static Standing here() { return of(campaignStats()); }
    Standing inAccount() {
        return of(readRecord<ChallengeStats_Node>(serverValue("default/Y/" + hub().getCurrentUserId() + "/c"))
                      .value());
    }
    void expectEverywhere(const Standing& standing) {
        EXPECT_EQ(here(), standing);
        EXPECT_EQ(inAccount(), standing);
    }
    static void win(std::vector<int> stars) {
        for (size_t i = 0; i < stars.size(); ++i) saveWin(int(i), stars[i]);
    }
};

TEST_F(Progress, StarsAreStoredPerLevelAndNeverDecrease) {
    Game::In in(guest());
    campaignStats() = {.level = 4, .starList = {2}};
    saveWin(4, 3);
    saveWin(2, 2);
    saveWin(0, 1);
    wait(1);
    expectEverywhere({5, 9, {2, 1, 2, 1, 3}});
}

TEST_F(Progress, WinSurvivesAKillRightAfterwards) {
    auto& game = guest(true);
    for (auto [position, stars, standing] :
         {std::tuple{0, 1, Standing{1, 1, {1}}}, {1, 2, {2, 3, {1, 2}}}, {0, 3, {2, 5, {3, 2}}}}) {
        {
            Game::In in(game);
            game.connector().isOffline = true;
            wait(1);
            saveWin(position, stars);
        }
        killAndStart(game);
        Game::In in(signIn(game));
        expectEverywhere(standing);
    }
}

TEST_F(Progress, WinsWithoutAnAccountGoToTheFirstAccount) {
    auto& game = device();
    Game::In in(game);
    win({3, 1});
    signIn(game);
    expectEverywhere({2, 4, {3, 1}});
    EXPECT_EQ(levelManager().SelectedLevel, 2);
}

TEST_F(Progress, SignInDuringALevelKeepsItSelected) {
    auto& game = device();
    Game::In in(game);
    frame(); // selects the level that the player has reached
    win({3, 1});
    levelManager().SelectedLevel = 0;
    app().scenes().add(SceneManager::Game_Level, [](Object&) {});
    app().scenes().load(SceneManager::Game_Level);
    frame();
    signIn(game);
    ASSERT_TRUE(statsSync().areStatsLoaded());
    EXPECT_EQ(levelManager().SelectedLevel, 0);
}

TEST_F(Progress, MergeKeepsTheBetterStarsOfDeviceAndAccount) {
    const struct {
        std::vector<int> device;
        ChallengeStats_Node account;
        Standing both;
    } cases[] = {
        {{3, 1}, {.level = 2, .starCollected = 2, .starList = {1, 1}}, {2, 4, {3, 1}}},
        {{1, 1}, {.level = 2, .starCollected = 4, .starList = {1, 3}}, {2, 4, {1, 3}}},
        {{3, 1}, {.level = 2, .starCollected = 4, .starList = {1, 3}}, {2, 6, {3, 3}}},
        {{3}, {.level = 3, .starCollected = 5, .starList = {1, 2, 2}}, {3, 7, {3, 2, 2}}},
        {{1, 1, 1}, {.level = 1, .starCollected = 3, .starList = {3}}, {3, 5, {3, 1, 1}}},
        {{1, 2}, {.level = 5, .starCollected = 3, .starList = {3}}, {5, 5, {3, 2}}},
    };
    for (auto& c : cases) {
        auto& game = guest();
        Game::In in(game);
        win(c.device);
        wait(1);
        setServerValue("default/Y/" + game.uid() + "/c", recordJson(c.account));
        statsSync().getAllStatsOnce();
        wait(1);
        expectEverywhere(c.both);
    }
}

TEST_F(Progress, ChosenAccountGetsNoStarsOfTheOtherAccount) {
    {
        Game::In in(signedInPlayer(Asha));
        win({1, 1});
        wait(1);
    }
    Game::In in(guest());
    win({3, 3, 3});
    logIn(Asha);
    choose(true);
    expectEverywhere({2, 2, {1, 1}});
}

} // namespace
