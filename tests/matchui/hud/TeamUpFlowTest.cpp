#include "drive/Driver.h"
#include "match/teamup/TeamMatch.h"
#include "matchui/hud/GameUI_TeamUpOffline.h"

#include <gtest/gtest.h>

namespace {

/// Fixture with an offline match of two teams and its HUD. Players 1 and 3 are the first team, and players 2
/// and 4 the second. The tests press controls by their names.
struct OfflineTeamMatch : TeamMatch {
    Driver driver{game};

    OfflineTeamMatch(TeamUpEnum type, GameModeEnum variant) : TeamMatch(type, variant) {
        game.scenes().add("MainMenu_NewUI", [](Object&) {});
    }
    bool press(const std::string& name) { return driver.run("press " + name)["ok"] == true; }
    Json get(const std::string& name) { return driver.run("get " + name); }
    GameUI_TeamUpOffline& hud() { return dynamic_cast<GameUI_TeamUpOffline&>(*game.find<MatchHud>()); }

    void playToTheEnd() {
        Hand hand(match(), [this] { step(); });
        for (int shots = 0; !match().isGameOver && shots < 400; ++shots) {
            ASSERT_LT(secondsUntil([this] { return canSlide(); }), 60);
            hand.shoot(hand.easiestShot());
            ASSERT_LT(secondsUntil([this] { return striker().isStrikerRested(); }), 60);
        }
        ASSERT_TRUE(match().isGameOver);
    }
};

TEST(TeamUpFlow, ShowsTheResultReplaysAndReturnsHome) {
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL}) {
        SCOPED_TRACE(nameOf(variant));
        OfflineTeamMatch table(TeamUpEnum::VSDUO, variant);
        table.playToTheEnd();
        auto& rules = table.teams->rules;
        auto pointsOrTokens = [&](int team) {
            return std::to_string(variant == GameModeEnum::FREESTYLE
                                      ? rules.points(team)
                                      : rules.teamPotted(team, Tokens::Black) +
                                            rules.teamPotted(team, Tokens::White));
        };
        EXPECT_FALSE(table.press("ExitBtn")) << "the match is over";
        table.step(5 + 1); // until the result opens

        // The winners are first. After a draw, this is the first team.
        const bool hasSecondTeamWon = rules.winnningTeam == 1;
        EXPECT_EQ(table.get("golProfileI.count")["text"], pointsOrTokens(hasSecondTeamWon ? 1 : 0));
        EXPECT_EQ(table.get("golProfileJ.count")["text"], pointsOrTokens(hasSecondTeamWon ? 0 : 1));
        EXPECT_EQ(table.get("golProfileI.name")["text"], hasSecondTeamWon ? "PLAYER 2" : "PLAYER 1");
        EXPECT_EQ(table.get("golProfileJ.partner.name")["text"], hasSecondTeamWon ? "PLAYER 3" : "PLAYER 4");

        ASSERT_TRUE(table.press("ReplayBtn"));
        table.press("HomeBtn"); // ignored, because the replay has begun
        table.step(3);
        EXPECT_EQ(table.game.scenes().active(), "Game_TeamUp");
        EXPECT_EQ(find<TeamUpHandler>()->rules.currentPlayerTurn, 0);
        ASSERT_TRUE(table.press("ExitBtn"));
        table.step(1);
        ASSERT_TRUE(table.press("YesBtn"));
        table.step(0.1);
        EXPECT_EQ(table.game.scenes().active(), "MainMenu_NewUI");
        EXPECT_EQ(table.game.failures(), 0);
    }
}

// The panels show a profile of each player. The current player's profile shows the time that is left in the
// turn.
TEST(TeamUpFlow, PanelsShowTheCurrentPlayer) {
    OfflineTeamMatch table(TeamUpEnum::VSDUO, GameModeEnum::BW);
    constexpr double SecondsOfATurn = 30;
    for (int current : {0, 1, 2, 3}) {
        SCOPED_TRACE(current);
        table.secondsUntil([&] { return table.match().currentPlayerTurn() == current && table.canShoot(); });
        table.step(SecondsOfATurn / 2);
        for (int seat = 0; seat < 4; ++seat) {
            auto& profile = table.hud().profile(seat);
            EXPECT_EQ(profile.txt_Name.text(), "PLAYER " + std::to_string(seat + 1));
            EXPECT_EQ(profile.ActiveTurn, seat == current);
            EXPECT_NEAR(profile.TimeLeft, seat == current ? 0.5 : 0, 0.02) << "as a part of the turn";
        }
        table.secondsUntil([&] { return table.match().currentPlayerTurn() != current; });
    }
}

// The first team plays white, and the second black. In freestyle, the teams have no colours, and get points
// for each token: 10 for black, 20 for white, and 50 for the queen.
TEST(TeamUpFlow, PanelsCountTokensOrPoints) {
    constexpr int Black0 = 0, Black1 = 1, Black2 = 2, White9 = 9, White10 = 10;
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE}) {
        SCOPED_TRACE(nameOf(variant));
        OfflineTeamMatch table(TeamUpEnum::VSSOLO, variant);
        auto& rules = table.teams->rules;
        auto pocket = [&](int seat, std::initializer_list<int> tokens) {
            rules.currentPlayerTurn = seat;
            for (int token : tokens) rules.tokenPocketed(token, /*pocket=*/0);
            rules.shotOver();
        };
        pocket(/*seat=*/2, {Black0, Black1, White9, Tokens::Queen}); // the first team
        pocket(/*seat=*/1, {Black2, White10});                       // the second team
        table.teams->onScored();

        auto &first = table.hud().teamA, &second = table.hud().teamB;
        if (variant == GameModeEnum::BW) {
            EXPECT_EQ(first.txt_totalCoin.text(), "2") << "both white tokens";
            EXPECT_EQ(second.txt_totalCoin.text(), "3") << "all black tokens, whoever has pocketed them";
        } else {
            EXPECT_EQ(first.txt_totalCoin.text(), "90/160") << "10 + 10 + 20, and 50 for the queen";
            EXPECT_EQ(second.txt_totalCoin.text(), "30/160") << "10 + 20";
        }
        EXPECT_EQ(first.queenCoin.shown(), variant == GameModeEnum::BW);
        EXPECT_FALSE(second.queenCoin.shown());
    }
}

// If all people at the device are in one team, the title says "you". Otherwise, it names the winners. With
// SOLO, one person plays, and with DUO two in one team. With VSSOLO, each team has one person, and with VSDUO
// two.
TEST(TeamUpFlow, ResultTitleNamesTheRightPlayers) {
    constexpr int FirstTeam = 0, SecondTeam = 1, Draw = 4;
    const struct {
        TeamUpEnum type;
        int winner;
        const char* title;
        bool isCheerful = true;
    } cases[] = {
        {TeamUpEnum::SOLO, FirstTeam, "YOU WIN!"},
        {TeamUpEnum::DUO, SecondTeam, "YOU LOSE", /*isCheerful=*/false},
        {TeamUpEnum::VSSOLO, SecondTeam, "PLAYER 2 & CPU 2 WIN!"},
        {TeamUpEnum::VSDUO, FirstTeam, "PLAYER 1 & PLAYER 3 WIN!"},
        {TeamUpEnum::SOLO, Draw, "DRAW"},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.title);
        OfflineTeamMatch table(c.type, GameModeEnum::FREESTYLE);
        table.teams->rules.winnningTeam = c.winner;
        table.hud().gameOver();
        table.step(6.5); // until the result opens
        auto result = table.get("GameOverUIManager");
        EXPECT_EQ(table.get("WinnerTxt")["text"], c.title);
        EXPECT_EQ(result["isCheerful"], c.isCheerful);
        EXPECT_EQ(result["confetti"] != "None", c.isCheerful);
        EXPECT_EQ(result["hasWinner"], c.winner != Draw);
    }
}

} // namespace
