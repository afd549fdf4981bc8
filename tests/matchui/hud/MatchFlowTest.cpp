#include "board/Tokens.h"
#include "drive/Driver.h"
#include "match/PlayedMatch.h"
#include "matchui/hud/GameUI.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/UserPrefs.h"
#include "shell/home/HomePage.h"
#include "shell/popups/PopupAnimation.h"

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
struct SeveralMatches : PlayedMatch {
    Driver driver{game};

    using PlayedMatch::PlayedMatch;

    bool press(const std::string& name) { return driver.run("press " + name)["ok"] == true; }
    /// Presses these buttons one after the other, and waits for each screen. Then a match must be open.
    void startMatch(std::initializer_list<const char*> names) {
        for (auto* name : names) {
            step(0.5);
            ASSERT_TRUE(press(name)) << name;
        }
        step(0.1);
        useOpenMatch();
        ASSERT_TRUE(scene);
    }
    bool exists(const std::string& name) { return driver.run("get " + name)["ok"] == true; }

    /// Checks that the panels show the tokens and points in `match().scores`.
    void expectPanelsMatchScores() {
        auto& hud = dynamic_cast<GameUI&>(*game.find<MatchHud>());
        auto& scores = match().scores;
        for (auto* panel : {&hud.player1UI, &hud.player2UI}) {
            int seat = panel->playerIndex;
            if (chosenMatch().IsFreeStyle()) {
                const std::string pointsToWin = "160";
                EXPECT_EQ(panel->totalScoreValue.text(),
                          std::to_string(scores.getPlayerScore(seat)) + "/" + pointsToWin);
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
            hand.shoot(hand.easiestShot());
            ASSERT_TRUE(waitForEndOfShot());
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
        SeveralMatches app;
        startAtHome(app.game);
        app.startMatch({"LocalMatchBtn", button, "StartBtn"});
        EXPECT_EQ(chosenMatch().GameMode, mode);
        app.playToTheEnd();
        EXPECT_FALSE(app.press("ExitBtn")) << "the match is over";
        app.step(7.5); // until the result opens

        // Both players play again.
        ASSERT_TRUE(app.press("ReplayBtn"));
        app.press("HomeBtn"); // ignored, because the replay has begun
        app.step(0.1);
        EXPECT_EQ(app.game.scenes().active(), "Game_Local");
        EXPECT_FALSE(app.exists("ReplayBtn"));
        app.useOpenMatch();
        app.expectPanelsMatchScores();
        app.playToTheEnd();
        app.step(7.5);

        ASSERT_TRUE(app.press("HomeBtn"));
        app.step(0.1);
        EXPECT_EQ(app.game.scenes().active(), Home);
        app.startMatch({"LocalMatchBtn", button, "StartBtn"}); // also possible after a match
        EXPECT_EQ(app.game.failures(), 0);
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
        for (auto* buttonOfResult : {"ReplayBtn", "HomeBtn"}) {
            driver.step(0.5);
            EXPECT_EQ(game.scenes().active(), c.scene);
            driver.run("auto MEDIUM"); // the computer plays for all players
            for (int minutes = 0; driver.run("match")["over"] == false && minutes < 60; ++minutes)
                driver.step(60);
            driver.step(8); // until the result opens
            press(buttonOfResult);
        }
        driver.step(0.5);
        EXPECT_EQ(game.scenes().active(), Home);
        press(c.presses[0]); // another match can be started
        EXPECT_EQ(game.failures(), 0);
    }
}

TEST(MatchFlow, ExitPopupPausesTheTimer) {
    SeveralMatches app(GameModeEnum::BW);
    app.step(3);
    auto& timer = app.match().timer;
    ASSERT_FALSE(timer.isTimerPaused);
    const double secondsBefore = timer.timeLeftToPlay;
    app.press("ExitBtn");
    app.step(60);
    EXPECT_NEAR(timer.timeLeftToPlay, secondsBefore, 0.05);

    EXPECT_TRUE(app.press("NoBtn"));
    app.step(1);
    // The popup pauses the match until its closing animation is over.
    const double secondsPlayed = 1 - PopupAnimation::Hide_Time;
    EXPECT_NEAR(timer.timeLeftToPlay, secondsBefore - secondsPlayed, 0.05);
    EXPECT_EQ(app.match().currentPlayerTurn(), 0);
}

TEST(MatchFlow, LeavingNeedsAConfirmation) {
    SeveralMatches app(GameModeEnum::BW);
    app.step(1);
    ASSERT_TRUE(app.press("MenuBtn"));
    ASSERT_TRUE(app.press("InfoBtn"));
    // The back key only opens and closes the exit popup. It never leaves the match.
    for (bool isOpen : {true, false}) {
        app.game.back();
        app.step(0.5);
        EXPECT_EQ(app.exists("ExitPopup"), isOpen);
        EXPECT_EQ(app.driver.run("get InfoPanel")["shown"], false);
    }

    ASSERT_TRUE(app.press("ExitBtn"));
    EXPECT_FALSE(app.press("ExitBtn")) << "the exit popup opens only once";
    app.press("YesBtn");
    app.step(0.5);
    EXPECT_EQ(app.game.scenes().active(), "Game_Local") << "a tap right after the popup opens is ignored";
    app.press("YesBtn");
    app.step(0.1);
    EXPECT_EQ(app.game.scenes().active(), Home);
    EXPECT_EQ(userPrefs().TabNumber, TabNumber::Home);
}

} // namespace
