#include "drive/Driver.h"
#include "match/teamup/TeamMatch.h"
#include "matchui/hud/GameUI_TeamUpOffline.h"

#include <gtest/gtest.h>

namespace {

/// Fixture with a match of two teams and its HUD. The tests press controls by their names.
struct TeamEvening : TeamMatch {
    Driver driver{game};

    TeamEvening(TeamUpEnum type, GameModeEnum variant) : TeamMatch(type, variant) {
        game.scenes().add("MainMenu_NewUI", [](Object&) {});
    }
    bool press(const std::string& name) { return driver.run("press " + name)["ok"] == true; }
    Json get(const std::string& name) { return driver.run("get " + name); }
    GameUI_TeamUpOffline& hud() { return dynamic_cast<GameUI_TeamUpOffline&>(*game.find<MatchHud>()); }

    void playToTheEnd() {
        Hand hand(match(), [this] { step(); });
        for (int shots = 0; !match().isGameOver && shots < 400; ++shots) {
            ASSERT_LT(until([this] { return canSlide(); }), 60);
            hand.play(hand.choose());
            ASSERT_LT(until([this] { return striker().isStrikerRested(); }), 60);
        }
        ASSERT_TRUE(match().isGameOver);
    }
};

TEST(TeamUpFlow, ShowsTheResultReplaysAndReturnsHome) {
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL}) {
        SCOPED_TRACE(nameOf(variant));
        TeamEvening evening(TeamUpEnum::VSDUO, variant);
        evening.playToTheEnd();
        auto& rules = evening.teams->rules;
        auto winner = rules.winnningTeam;
        auto total = [&](int team) {
            return std::to_string(variant == GameModeEnum::FREESTYLE
                                      ? rules.points(team)
                                      : rules.teamPotted(team, Tokens::Black) +
                                            rules.teamPotted(team, Tokens::White));
        };
        auto first = total(winner == 1), second = total(winner != 1);
        EXPECT_FALSE(evening.press("ExitBtn"));
        evening.step(5 + 1);

        EXPECT_EQ(evening.get("golProfileI.count")["text"], first);
        EXPECT_EQ(evening.get("golProfileJ.count")["text"], second);
        EXPECT_EQ(evening.get("golProfileI.name")["text"], winner == 1 ? "PLAYER 2" : "PLAYER 1");
        EXPECT_EQ(evening.get("golProfileJ.partner.name")["text"], winner == 1 ? "PLAYER 3" : "PLAYER 4");

        ASSERT_TRUE(evening.press("ReplayBtn"));
        evening.press("HomeBtn"); // ignored, because the replay has begun
        evening.step(3);
        EXPECT_EQ(evening.game.scenes().active(), "Game_TeamUp");
        EXPECT_EQ(find<TeamUpHandler>()->rules.currentPlayerTurn, 0);
        ASSERT_TRUE(evening.press("ExitBtn"));
        evening.step(1);
        ASSERT_TRUE(evening.press("YesBtn"));
        evening.step(0.1);
        EXPECT_EQ(evening.game.scenes().active(), "MainMenu_NewUI");
        EXPECT_EQ(evening.game.failures(), 0);
    }
}

// The panels show a profile of each player. The current player's profile shows the time that is left in the
// turn.
TEST(TeamUpFlow, PanelsShowTheCurrentPlayer) {
    TeamEvening evening(TeamUpEnum::VSDUO, GameModeEnum::BW);
    for (int seat : {0, 1, 2, 3}) {
        SCOPED_TRACE(seat);
        evening.until([&] { return evening.match().currentPlayerTurn() == seat && evening.canShoot(); });
        evening.step(15);
        for (int each = 0; each < 4; ++each) {
            auto& profile = evening.hud().profile(each);
            EXPECT_EQ(profile.txt_Name.text(), "PLAYER " + std::to_string(each + 1));
            EXPECT_EQ(profile.ActiveTurn, each == seat);
            EXPECT_NEAR(profile.TimeLeft, each == seat ? 0.5 : 0, 0.02);
        }
        evening.until([&] { return evening.match().currentPlayerTurn() != seat; });
    }
}

TEST(TeamUpFlow, PanelsCountTokensOrPoints) {
    struct {
        GameModeEnum variant;
        const char *first, *second;
        bool queen;
    } cases[] = {{GameModeEnum::BW, "2", "3", true}, {GameModeEnum::FREESTYLE, "90/160", "30/160", false}};
    for (auto& c : cases) {
        SCOPED_TRACE(nameOf(c.variant));
        TeamEvening evening(TeamUpEnum::VSSOLO, c.variant);
        auto& rules = evening.teams->rules;
        rules.currentPlayerTurn = 2;
        for (int token : {0, 1, 9, 18}) rules.tokenPocketed(token, 0);
        rules.shotOver();
        rules.currentPlayerTurn = 1;
        for (int token : {2, 10}) rules.tokenPocketed(token, 0);
        rules.shotOver();
        evening.teams->onScored();
        EXPECT_EQ(evening.hud().teamA.txt_totalCoin.text(), c.first);
        EXPECT_EQ(evening.hud().teamB.txt_totalCoin.text(), c.second);
        EXPECT_EQ(evening.hud().teamA.queenCoin.shown(), c.queen);
        EXPECT_FALSE(evening.hud().teamB.queenCoin.shown());
    }
}

// If all people at the device are in one team, the title says "you". Otherwise, it names the winners.
TEST(TeamUpFlow, ResultTitleNamesTheRightPlayers) {
    constexpr int Draw = 4;
    const struct {
        TeamUpEnum type;
        int winner;
        const char* title;
        bool cheerful;
    } cases[] = {
        {TeamUpEnum::SOLO, 0, "YOU WIN!", true},
        {TeamUpEnum::DUO, 1, "YOU LOSE", false},
        {TeamUpEnum::VSSOLO, 1, "PLAYER 2 & CPU 2 WIN!", true},
        {TeamUpEnum::VSDUO, 0, "PLAYER 1 & PLAYER 3 WIN!", true},
        {TeamUpEnum::SOLO, Draw, "DRAW", true},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.title);
        TeamEvening evening(c.type, GameModeEnum::FREESTYLE);
        evening.teams->rules.winnningTeam = c.winner;
        evening.hud().gameOver();
        evening.step(6.5);
        auto result = evening.get("GameOverUIManager");
        EXPECT_EQ(evening.get("WinnerTxt")["text"], c.title);
        EXPECT_EQ(result["isCheerful"], c.cheerful);
        EXPECT_EQ(result["confetti"] != "None", c.cheerful);
        EXPECT_EQ(result["hasWinner"], c.winner != Draw);
    }
}

} // namespace
