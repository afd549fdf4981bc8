#include "Game.h"
#include "RecordedToasts.h"
#include "drive/Driver.h"
#include "shared/prefs/ShopPrefs.h"
#include "store/ads/TestAdPrefs.h"

#include <gtest/gtest.h>

namespace {

/// Fixture with a complete app and a lost level. The player can continue the level by watching a video.
struct TestAdvertsTest : testing::Test {
    App game{{.assets = "assets", .utc = 1767225600000}};
    App::Enter in{game};
    Driver driver{game};
    RecordedToasts* toasts = nullptr;

    TestAdvertsTest() {
        installGame(game);
        installServer(game, "server/data");
        toasts = &game.make<RecordedToasts>();
        run("open Game_Level GameType=CHALLENGE SelectedLevel=1", 2);
        for (int miss = 0; miss < 3; ++miss) run(ShotThatMisses, 6);
        driver.step(4);
    }
    void TearDown() override { EXPECT_EQ(game.failures(), 0); }

    static constexpr auto ShotThatMisses = "shoot 0 80 0.3";

    /// Runs a command of the driver, which must succeed.
    void run(const std::string& command, double thenSeconds = 0) {
        EXPECT_EQ(driver.run(command)["ok"], true) << command;
        driver.step(thenSeconds);
    }
    void openVideo(double thenSeconds) { run("press gocWatchBtn", thenSeconds); }
    /// Tries to press a button. Returns false if it isn't there or can't be pressed.
    bool presses(const std::string& button) { return driver.run("press " + button)["ok"] == true; }
    bool isLevelLost() { return driver.run("match")["over"] == true; }
};

// The player has lost a level, and can continue it after a video.
TEST_F(TestAdvertsTest, OnlyACompleteVideoAddsShots) {
    openVideo(1);
    double timeAtStart = game.time();
    game.back();
    EXPECT_FALSE(presses("RetryBtn")) << "the advert covers the game";
    driver.step(1);
    EXPECT_EQ(game.time(), timeAtStart) << "the game is paused";
    EXPECT_FALSE(presses("finishBtn")) << "this button appears at the end of the video";
    run("press TestAdvert.closeBtn", 1); // before the end of the video
    EXPECT_TRUE(isLevelLost());
    EXPECT_GT(game.time(), timeAtStart);

    // Watches the video to the end, although the player leaves the app for a moment.
    openVideo(1);
    game.focus(false);
    game.pause(true);
    game.pause(false);
    game.focus(true);
    driver.step(5);
    game.back(); // closes the advert like its button, because the video is over
    driver.step(1);
    EXPECT_FALSE(isLevelLost());
    run(ShotThatMisses, 1);
}

// A setting for developers chooses how the test adverts fail.
TEST_F(TestAdvertsTest, FailuresCanBeSimulated) {
    Prefs::TestAdverts = "broken"; // the loaded advert can't open
    openVideo(0.5);
    EXPECT_TRUE(isLevelLost());
    EXPECT_EQ(toasts->last(), "NO_ADS_AVAILABLE");
    toasts->all.clear();

    Prefs::TestAdverts = "none";
    Prefs::AdsExpiry = 0; // the loaded advert has expired
    openVideo(1);
    EXPECT_EQ(toasts->last(), "NO_ADS_AVAILABLE");

    Prefs::TestAdverts = "slow"; // the next advert needs 8 seconds to load
    Prefs::AdsExpiry = 45;
    openVideo(7);
    EXPECT_FALSE(presses("TestAdvert.closeBtn"));
    driver.step(2);
    EXPECT_TRUE(presses("TestAdvert.closeBtn"));
}

} // namespace
