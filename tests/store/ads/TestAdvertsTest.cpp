#include "Game.h"
#include "StandIn.h"
#include "drive/Driver.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Toasts.h"
#include "store/ads/TestAdPrefs.h"

#include <gtest/gtest.h>

namespace {

struct Notes : Object, Toasts {
    Notes() { standIn<Toasts>(*this); }
    void ShowToast(const std::string& term, Text::Parameters, double) override { last = term; }
    std::string last;
};

/// Fixture with a complete app and a lost level. The player can continue the level by watching a video.
struct TestAdvertsTest : testing::Test {
    App game{{.assets = "assets", .utc = 1767225600000}};
    App::Enter in{game};
    Driver driver{game};
    Notes* notes = nullptr;

    TestAdvertsTest() {
        installGame(game);
        installServer(game, "server/data");
        notes = &game.make<Notes>();
        run("open Game_Level GameType=CHALLENGE SelectedLevel=1", 2);
        for (int miss = 0; miss < 3; ++miss) run("shoot 0 80 0.3", 6);
        driver.step(4);
    }
    void TearDown() override { EXPECT_EQ(game.failures(), 0); }

    void run(const std::string& command, double thenSeconds = 0) {
        EXPECT_EQ(driver.run(command)["ok"], true) << command;
        driver.step(thenSeconds);
    }
    bool presses(const std::string& button) { return driver.run("press " + button)["ok"] == true; }
    bool isOver() { return driver.run("match")["over"] == true; }
};

TEST_F(TestAdvertsTest, OnlyACompleteVideoAddsShots) {
    run("press gocWatchBtn", 1);
    double begun = game.time();
    game.back();
    EXPECT_FALSE(presses("RetryBtn")) << "the advert covers the game";
    driver.step(1);
    EXPECT_EQ(game.time(), begun);
    EXPECT_FALSE(presses("finishBtn"));
    run("press TestAdvert.closeBtn", 1);
    EXPECT_TRUE(isOver());
    EXPECT_GT(game.time(), begun);

    run("press gocWatchBtn", 1);
    game.focus(false);
    game.pause(true);
    game.pause(false);
    game.focus(true);
    driver.step(5);
    game.back(); // closes the advert like its button, because the video is over
    driver.step(1);
    EXPECT_FALSE(isOver());
    run("shoot 0 80 0.3", 1);
}

TEST_F(TestAdvertsTest, FailuresCanBeSimulated) {
    Prefs::TestAdverts = "broken"; // the loaded advert can't open
    run("press gocWatchBtn", 0.5);
    EXPECT_TRUE(isOver());
    EXPECT_EQ(std::exchange(notes->last, ""), "NO_ADS_AVAILABLE");
    Prefs::TestAdverts = "none";
    Prefs::AdsExpiry = 0; // the loaded advert has expired
    run("press gocWatchBtn", 1);
    EXPECT_EQ(notes->last, "NO_ADS_AVAILABLE");
    Prefs::TestAdverts = "slow";
    Prefs::AdsExpiry = 45;
    run("press gocWatchBtn", 7);
    EXPECT_FALSE(presses("TestAdvert.closeBtn"));
    driver.step(2);
    EXPECT_TRUE(presses("TestAdvert.closeBtn"));
}

} // namespace
