#include "board/Tokens.h"
#include "drive/Driver.h"
#include "match/PlayedMatch.h"
#include "matchui/hud/GameUI.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/UserPrefs.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* Home = "MainMenu_NewUI";

/// Starts the app on the home screen. The player has won the first level, so all buttons there are enabled.
void startAtHome(App& game) {
    App::Enter in(game);
    campaignStats().level = 1;
    Prefs::AdsStatus = R"({"showingAppOpenAd":"0"})"; // no adverts on return
    startGame(game, Home);
}

/// Fixture that plays several matches without restarting the app. The tests press controls by their names.
struct Evening : PlayedMatch {
    Driver driver{game};

    using PlayedMatch::PlayedMatch;

    bool press(const std::string& name) { return driver.run("press " + name)["ok"] == true; }
    /// Presses the buttons one after the other, and waits for each screen. Then a match must be open.
    void choose(std::initializer_list<const char*> names) {
        for (auto* name : names) {
            step(0.5);
            ASSERT_TRUE(press(name)) << name;
        }
        step(0.1);
        scene = dynamic_cast<MatchScene*>(game.scenes().root()->children()[0]);
        ASSERT_TRUE(scene);
    }
    bool has(const std::string& name) { return driver.run("get " + name)["ok"] == true; }

    /// Checks that the panels show the tokens and points in `match().scores`.
    void expectPanelsMatchScores() {
        auto& hud = dynamic_cast<GameUI&>(*game.find<MatchHud>());
        auto& scores = match().scores;
        for (auto* panel : {&hud.player1UI, &hud.player2UI}) {
            int seat = panel->playerIndex;
            if (chosenMatch().IsFreeStyle()) {
                EXPECT_EQ(panel->totalScoreValue.text(),
                          std::to_string(scores.getPlayerScore(seat)) + "/160");
                continue;
            }
            auto& counter = seat == 0 ? panel->blackCoinScore : panel->whiteCoinScore;
            int colour = seat == 0 ? Tokens::Black : Tokens::White;
            EXPECT_TRUE(counter.shown());
            EXPECT_EQ(counter.value, scores.getPlayerCoinCountForColor(seat, colour));
            EXPECT_EQ(panel->queenCoinScore.shown(),
                      scores.getPlayerCoinCountForColor(seat, Tokens::Red) > 0);
        }
    }
    void playToTheEnd() {
        Hand hand(match(), [this] { step(); });
        for (int shots = 0; !match().isGameOver && shots < 400; ++shots) {
            hand.play(hand.choose());
            ASSERT_TRUE(settle());
            step();
            expectPanelsMatchScores();
        }
        ASSERT_TRUE(match().isGameOver);
    }
};

TEST(MatchFlow, PlayTwiceThenReturnHome) {
    for (auto [mode, button] : {std::pair(GameModeEnum::BW, "CarromBWBtn"),
                                {GameModeEnum::FREESTYLE, "FreeStyleBtn"},
                                {GameModeEnum::DISCPOOL, "DiscPoolBtn"}}) {
        SCOPED_TRACE(nameOf(mode));
        Evening evening;
        startAtHome(evening.game);
        evening.choose({"LocalMatchBtn", button, "StartBtn"});
        EXPECT_EQ(chosenMatch().GameMode, mode);
        evening.playToTheEnd();
        EXPECT_FALSE(evening.press("ExitBtn"));
        evening.step(1.5 + 5 + 1);
        ASSERT_TRUE(evening.press("ReplayBtn"));
        evening.press("HomeBtn"); // ignored, because the replay has begun
        evening.step(0.1);

        EXPECT_EQ(evening.game.scenes().active(), "Game_Local");
        EXPECT_FALSE(evening.has("ReplayBtn"));
        evening.scene = dynamic_cast<MatchScene*>(evening.game.scenes().root()->children()[0]);
        evening.expectPanelsMatchScores();
        evening.playToTheEnd();
        evening.step(7.5);
        ASSERT_TRUE(evening.press("HomeBtn"));
        evening.step(0.1);
        EXPECT_EQ(evening.game.scenes().active(), "MainMenu_NewUI");
        evening.choose({"LocalMatchBtn", button, "StartBtn"}); // home can start another match
        EXPECT_EQ(evening.game.failures(), 0);
    }
}

// Starts each kind of match from the home screen, plays it twice, and returns to the home screen.
TEST(MatchFlow, EachKindOfMatchCanBePlayedAgain) {
    struct {
        std::vector<const char*> presses;
        const char* scene;
    } cases[] = {
        {{"PracticeBtn", "CarromBWBtn", "easyBtn", "StartBtn"}, "Game_Local"},
        {{"PracticeBtn", "Tab_2", "FreeStyleBtn", "hardBtn", "StartBtn"}, "Game_TeamUp"},
        {{"LocalMatchBtn", "DiscPoolBtn", "StartBtn"}, "Game_Local"},
        {{"LocalMatchBtn", "Tab_2", "DUO", "CarromBWBtn", "StartBtn"}, "Game_TeamUp"},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.presses));
        App game({.assets = "assets"});
        installGame(game);
        startAtHome(game);
        Driver driver(game);
        auto press = [&](const char* name) {
            driver.step(0.5);
            ASSERT_EQ(driver.run(std::string("press ") + name)["ok"], true) << name;
        };
        for (auto* name : c.presses) press(name);
        for (auto* way : {"ReplayBtn", "HomeBtn"}) {
            driver.step(0.5);
            EXPECT_EQ(game.scenes().active(), c.scene);
            driver.run("auto MEDIUM");
            for (int minutes = 0; driver.run("match")["over"] == false && minutes < 60; ++minutes)
                driver.step(60);
            driver.step(8);
            press(way);
        }
        driver.step(0.5);
        EXPECT_EQ(game.scenes().active(), "MainMenu_NewUI");
        press(c.presses[0]);
        EXPECT_EQ(game.failures(), 0);
    }
}

TEST(MatchFlow, ExitPopupPausesTheTimer) {
    Evening evening(GameModeEnum::BW);
    evening.step(3);
    auto& timer = evening.match().timer;
    ASSERT_FALSE(timer.isTimerPaused);
    double left = timer.timeLeftToPlay;
    evening.press("ExitBtn");
    evening.step(60);
    EXPECT_NEAR(timer.timeLeftToPlay, left, 0.05);
    EXPECT_TRUE(evening.press("NoBtn"));
    evening.step(1);
    EXPECT_NEAR(timer.timeLeftToPlay, left - 0.85, 0.05);
    EXPECT_EQ(evening.match().currentPlayerTurn(), 0);
}

TEST(MatchFlow, LeavingNeedsAConfirmation) {
    Evening evening(GameModeEnum::BW);
    evening.step(1);
    ASSERT_TRUE(evening.press("MenuBtn"));
    ASSERT_TRUE(evening.press("InfoBtn"));
    // The back key only opens and closes the exit popup. It never leaves the match.
    for (bool open : {true, false}) {
        evening.game.back();
        evening.step(0.5);
        EXPECT_EQ(evening.has("ExitPopup"), open);
        EXPECT_EQ(evening.driver.run("get InfoPanel")["shown"], false);
    }
    ASSERT_TRUE(evening.press("ExitBtn"));
    EXPECT_FALSE(evening.press("ExitBtn")) << "the exit popup opens only once";
    evening.press("YesBtn");
    evening.step(0.5);
    EXPECT_EQ(evening.game.scenes().active(), "Game_Local") << "a tap right after the popup opens is ignored";
    evening.press("YesBtn");
    evening.step(0.1);
    EXPECT_EQ(evening.game.scenes().active(), "MainMenu_NewUI");
    EXPECT_EQ(userPrefs().TabNumber, 2);
}

} // namespace
