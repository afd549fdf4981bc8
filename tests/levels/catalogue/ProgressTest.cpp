/*
 * Wins levels through `saveWin`, then compares one expected campaign with both copies of the
 * progress: `campaignStats()` on the device and the record "c" on the server. Between these steps,
 * the tests kill the app, sign in, change the account's record or switch accounts. Positions count
 * from 0 and `level` counts won levels, so `level` is also the position of the next one. The
 * global accessors take no game, so a `Game::In` must be alive around them.
 */
#include "backend/login/SignInWorld.h"

#include "backend/hub/StatsSync.h"
#include "levels/catalogue/LevelManager.h"
#include "levels/catalogue/LevelProgress.h"
#include "records/ChallengeStats_Node.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"

#include <numeric>

using LevelProgress::saveWin;

namespace {

/// Tests of the player's progress in the campaign. It is stored on the device and in the player's account.
struct Progress : SignInWorld {

    struct Campaign {
        int levelsWon;
        std::vector<int> stars; ///< of each level
    };

    static void expectRecord(const ChallengeStats_Node& record, const Campaign& expected) {
        EXPECT_EQ(record.level, expected.levelsWon);
        EXPECT_EQ(record.starList, expected.stars);
        // The total must match the list, so {2, 1, 2, 1, 3} needs 9.
        EXPECT_EQ(record.starCollected, std::accumulate(expected.stars.begin(), expected.stars.end(), 0));
    }
    void expectOnDeviceAndInAccount(const Campaign& expected) {
        {
            // The inner block ends this trace, so a failure in the account isn't also labelled as
            // one on the device.
            SCOPED_TRACE("on the device");
            expectRecord(campaignStats(), expected);
        }
        SCOPED_TRACE("in the account");
        auto record = serverValue("default/Y/" + hub().getCurrentUserId() + "/c");
        expectRecord(readRecord<ChallengeStats_Node>(record).value(), expected);
    }
    /// Wins the first levels with these stars.
    static void winLevels(std::vector<int> stars) {
        for (size_t i = 0; i < stars.size(); ++i) saveWin(int(i), stars[i]);
    }
};

TEST_F(Progress, StarsAreStoredPerLevelAndNeverDecrease) {
    Game::In in(guest());
    campaignStats() = {.level = 4, .starList = {2}}; // the stars of three won levels are missing
    // Position 4 is the first level not yet won, so `level` rises to 5. The later wins are at
    // lower positions and leave it there. Positions 1 and 3 get no win here and end with one star.
    saveWin(/*position=*/4, /*stars=*/3);
    saveWin(/*position=*/2, /*stars=*/2);
    saveWin(/*position=*/0, /*stars=*/1); // fewer than before
    wait(1);
    // A won level has at least one star.
    expectOnDeviceAndInAccount({.levelsWon = 5, .stars = {2, 1, 2, 1, 3}});
}

TEST_F(Progress, WinSurvivesAKillRightAfterwards) {
    auto& game = guest(StoresData);
    struct {
        int position, stars;
        Campaign campaign; ///< after this win
    } wins[] = {{.position = 0, .stars = 1, .campaign = {.levelsWon = 1, .stars = {1}}},
                {.position = 1, .stars = 2, .campaign = {.levelsWon = 2, .stars = {1, 2}}},
                {.position = 0, .stars = 3, .campaign = {.levelsWon = 2, .stars = {3, 2}}}};
    for (auto& win : wins) {
        {
            Game::In in(game);
            // Keeps the win from reaching the server before the kill, so the account can get it
            // only from what the device has stored.
            game.connector().isOffline = true;
            wait(1);
            // No `wait` follows, so the win can't depend on a later frame to be stored. The rounds
            // share one player: the third replays position 0, which raises its stars from 1 to 3
            // but leaves two levels won.
            saveWin(win.position, win.stars);
        }
        killAndStart(game);
        Game::In in(signIn(game));
        expectOnDeviceAndInAccount(win.campaign);
    }
}

TEST_F(Progress, WinsWithoutAnAccountGoToTheFirstAccount) {
    auto& game = device();
    Game::In in(game);
    winLevels({3, 1});
    signIn(game);
    expectOnDeviceAndInAccount({.levelsWon = 2, .stars = {3, 1}});
    EXPECT_EQ(levelManager().SelectedLevel, 2) << "the next level";
}

TEST_F(Progress, SignInDuringALevelKeepsItSelected) {
    auto& game = device();
    Game::In in(game);
    frame(); // selects the level that the player has reached
    winLevels({3, 1});
    // Replays a won level, so the selection differs from position 2, which sign-in would select
    // elsewhere.
    levelManager().SelectedLevel = 0;
    app().scenes().add(SceneManager::Game_Level, [](Object&) {});
    app().scenes().load(SceneManager::Game_Level);
    frame();
    signIn(game);
    // Without loaded stats, the check below would pass even if loading changed the selection.
    ASSERT_TRUE(statsSync().areStatsLoaded());
    EXPECT_EQ(levelManager().SelectedLevel, 0) << "not the next level, as it would be outside a level";
}

// Each level keeps the higher number of stars.
TEST_F(Progress, MergeKeepsTheBetterStarsOfDeviceAndAccount) {
    // Stars are compared by position, not by total: {3, 1} and {1, 3} both have 4 stars but merge
    // to {3, 3} with 6. The higher number of won levels is kept too, even if the star list is
    // shorter.
    const struct {
        std::vector<int> starsOnDevice;
        ChallengeStats_Node account;
        Campaign merged;
    } cases[] = {
        {.starsOnDevice = {3, 1},
         .account = {.level = 2, .starCollected = 2, .starList = {1, 1}},
         .merged = {.levelsWon = 2, .stars = {3, 1}}},
        {.starsOnDevice = {1, 1},
         .account = {.level = 2, .starCollected = 4, .starList = {1, 3}},
         .merged = {.levelsWon = 2, .stars = {1, 3}}},
        {.starsOnDevice = {3, 1},
         .account = {.level = 2, .starCollected = 4, .starList = {1, 3}},
         .merged = {.levelsWon = 2, .stars = {3, 3}}},
        {.starsOnDevice = {3},
         .account = {.level = 3, .starCollected = 5, .starList = {1, 2, 2}},
         .merged = {.levelsWon = 3, .stars = {3, 2, 2}}},
        {.starsOnDevice = {1, 1, 1},
         .account = {.level = 1, .starCollected = 3, .starList = {3}},
         .merged = {.levelsWon = 3, .stars = {3, 1, 1}}},
        // The account has won five levels, but only the first one has stars.
        {.starsOnDevice = {1, 2},
         .account = {.level = 5, .starCollected = 3, .starList = {3}},
         .merged = {.levelsWon = 5, .stars = {3, 2}}},
    };
    for (auto& c : cases) {
        // A new guest for each case, so that no stars carry over from the case before.
        auto& game = guest();
        Game::In in(game);
        winLevels(c.starsOnDevice);
        // Lets the device's own upload finish first, so that it doesn't replace the record set
        // next.
        wait(1);
        setServerValue("default/Y/" + game.uid() + "/c", recordJson(c.account));
        statsSync().getAllStatsOnce();
        wait(1);
        expectOnDeviceAndInAccount(c.merged);
    }
}

TEST_F(Progress, ChosenAccountGetsNoStarsOfTheOtherAccount) {
    {
        Game::In in(signedInPlayer(Asha));
        winLevels({1, 1});
        wait(1);
    }
    Game::In in(guest());
    // The guest is ahead on purpose: a merge would give three levels with {3, 3, 3} instead of two
    // with {1, 1}.
    winLevels({3, 3, 3});
    logIn(Asha);
    chooseAccount(OtherAccount); // Asha's account instead of the guest's
    expectOnDeviceAndInAccount({.levelsWon = 2, .stars = {1, 1}});
}

} // namespace
