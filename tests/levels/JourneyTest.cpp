#include "FakeAds.h"
#include "Game.h"
#include "drive/Driver.h"
#include "match/aim/AimPrefs.h"
#include "platform/Scenes.h"
#include "prove/Proof.h"
#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerStats.h"

#include <gtest/gtest.h>

namespace {

/// Fixture with the complete app, its levels and a server. The tests press controls by their names.
struct Journey : testing::Test {
    App game{{.assets = "assets", .utc = 1767225600000}};
    App::Enter in{game};
    Driver driver{game};

    Journey() {
        installGame(game);
        installServer(game, "server/data");
    }
    void TearDown() override { EXPECT_EQ(game.failures(), 0); }

    /// Runs a command of the driver, and then the game for `thenSeconds`. Fails if the command isn't
    /// possible.
    Json run(const std::string& command, double thenSeconds = 0) {
        auto answer = driver.run(command);
        EXPECT_EQ(answer["ok"], true) << command << ": " << answer;
        driver.step(thenSeconds);
        return answer;
    }
    /// Wins the level at `position` with the shots that are known to solve it.
    void winLevel(size_t position) {
        auto proofs = readTable("assets/levels/proofs.tsv");
        for (auto [slider, yaw, pull] : proofs.at(position).solution)
            run("shoot " + std::to_string(slider) + " " + std::to_string(yaw) + " " + std::to_string(pull),
                7);
        driver.step(7);
    }
    const std::string& scene() { return game.scenes().active(); }
};

TEST_F(Journey, NewPlayerGoesFromTheTutorialToTheFirstLevels) {
    startGame(game);
    driver.step(0.1);
    run("press En_Button", 6); // chooses English
    run("press ContinueBtn", 2);
    run("press skipBtn", 1); // skips the tutorial
    ASSERT_EQ(scene(), "LevelScene") << "the map of the levels";

    run("press CurrentLevelBtn", 1);
    run("press saveBtn", 2); // starts the level
    winLevel(0);
    run("press ContinueBtn", 6); // to the player's first live match
    ASSERT_EQ(scene(), "Game_Multiplayer");
    run("press BackBtn", 2); // leaves the search, because there is no opponent
    ASSERT_EQ(scene(), "Bet_Scene2");
    run("back", 2);
    ASSERT_EQ(scene(), "MainMenu_NewUI");

    run("press LevelMatchBtn", 1); // fails if one of the day's popups covers home
    run("press CurrentLevelBtn", 1);
    run("press saveBtn", 2);
    winLevel(1);
    run("press NextBtn", 2);
    EXPECT_EQ(chosenMatch().SelectedLevel, 2) << "the third level has started";
    run("press ExitBtn", 1);
    run("press YesBtn", 1);
    EXPECT_EQ(scene(), "LevelScene");
    auto campaignOnServer = readRecord<ChallengeStats_Node>(run("server")["stats"]["c"]).value();
    EXPECT_EQ(campaignOnServer.level, 2) << "two levels are won";
    EXPECT_EQ(campaignOnServer.starList, std::vector({3, 3})) << "the stars of both levels";
}

TEST_F(Journey, FailureRateIsShownAndAVideoAddsAPowerAim) {
    auto& ads = game.make<FakeAds>();
    // Of 40 players who have started the level at position 1, 30 have won it.
    Prefs::LevelPlayerStats = R"({"l1":{"fs":"40","fw":"30"}})";
    campaignStats().level = 1;
    // These preferences enable power aims. Players without one can watch a video for one before a level.
    Prefs::IsPowerUp_Active = true;
    Prefs::PowerUPOn = true;
    run("pref powerUp_collect 3");
    soloStats().total_PowerAim = 0;

    run("open LevelScene", 2);
    run("press CurrentLevelBtn", 1);
    EXPECT_EQ(run("get dataText")["text"], "25% of players have failed here");

    run("press saveBtn", 6);
    EXPECT_EQ(scene(), "LevelScene") << "the level starts only after the video";
    const bool isWatchedToTheEnd = true;
    ads.endVideo(isWatchedToTheEnd);
    driver.step(1);
    ASSERT_EQ(scene(), "Game_Level");
    EXPECT_EQ(run("get failedDataText")["text"], "25% of players have failed here");
    EXPECT_EQ(soloStats().total_PowerAim, 1);
}

} // namespace
