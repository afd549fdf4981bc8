#include "Game.h"
#include "StandIn.h"
#include "backend/hub/StatsSync.h"
#include "match/aim/AimPrefs.h"
#include "match/aim/PendingPowerUps.h"
#include "online/hud/OnlineTable.h"
#include "online/link/RealTimeMultiplayer.h"
#include "online/roles.h"
#include "shared/session/PlayerStats.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// Fixture with an online match, but without a server. The tests pass records to the app as a server would.
struct Table {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    RealTimeMultiplayer* link = nullptr;

    Table(int ownSeat, bool fourSeats, GameModeEnum mode = GameModeEnum::BW, bool isNew = false) {
        installGame(game);
        startGame(game, "ExitScene");
        step();
        link = &game.make<RealTimeMultiplayer>();
        step();
        link->isNewMatch = isNew;
        openOnlineTable(ownSeat, fourSeats, mode);
        step(0.1);
    }
    void step(double seconds = 0) {
        for (int frames = std::max(1, int(seconds * 60 + 0.5)); frames > 0; --frames) game.tick(1 / 60., 0);
    }
    GameMultiplayerUI& hud() { return dynamic_cast<GameMultiplayerUI&>(*game.find<MatchHud>()); }
    ScoreManager& scores() { return hud().gameManager.scores; }
};

std::vector<std::string> names(const GameMultiplayerUI& hud) {
    std::vector<std::string> all;
    for (int seat = 0; seat < 4; ++seat)
        if (auto* panel = hud.Get_CorrectPlayerUi_Ref(seat)) all.push_back(panel->nameTxt.text());
    return all;
}

// The panels follow the order of the turns, beginning with the player of this device.
TEST(GameMultiplayerUITest, EachPlayerHasAPanelAndTheLocalPlayerIsFirst) {
    for (int own : {0, 2}) {
        SCOPED_TRACE(own);
        Table table(own, false);
        auto& hud = table.hud();
        EXPECT_EQ(hud.player1UI.playerIndex, own);
        EXPECT_EQ(hud.player1UI.blackCoinScore.shown(), own == 0);
        EXPECT_EQ(hud.player2UI.blackCoinScore.shown(), own == 2);
        EXPECT_THAT(names(hud), own == 0 ? ElementsAre("YOU", "Ana") : ElementsAre("Meenaks...", "YOU"));
    }
    for (int own = 0; own < 4; ++own) {
        SCOPED_TRACE(own);
        Table table(own, true);
        auto& hud = table.hud();
        int seats[] = {hud.player1UI.playerIndex, hud.player2UI.playerIndex, hud.partnerUI->playerIndex,
                       hud.secondOpponentUI->playerIndex};
        EXPECT_THAT(seats, ElementsAre(own, (own + 1) % 4, (own + 2) % 4, (own + 3) % 4));
        std::vector<std::string> expected{"Meenaks...", "Maximil...", "Ana", "Wolfesc..."};
        expected[size_t(own)] = "YOU";
        EXPECT_EQ(names(hud), expected);

        for (int seat = 0; seat < 4; ++seat) {
            table.scores().setPlayerCoinColorFromServer(seat, seat % 2 ? Tokens::White : Tokens::Black,
                                                        seat + 1);
            table.scores().setPlayerCoinColorFromServer(seat, Tokens::Red, seat == 3);
        }
        hud.updateScores();
        bool black = own % 2 == 0;
        auto &mine = hud.player1UI, &theirs = hud.player2UI;
        EXPECT_EQ(black ? mine.blackCoinScore.value : mine.whiteCoinScore.value, black ? 4 : 6);
        EXPECT_EQ(black ? theirs.whiteCoinScore.value : theirs.blackCoinScore.value, black ? 6 : 4);
        EXPECT_EQ(mine.queenCoinScore.shown(), !black);
        EXPECT_EQ(theirs.queenCoinScore.shown(), black);
    }
}

TEST(GameMultiplayerUITest, GemShopButtonAppearsOnlyWithFewGems) {
    Table table(0, false);
    auto& hud = table.hud();
    hud.powerUpBtn.show();
    Prefs::Last_Used_Gem_Index = 1;
    int price = PendingPowerUps::NextGemsCharge(1);
    for (int gems : {0, price * 3 / 2, price * 3 / 2 + 1}) {
        onlineStats().totalGems = gems;
        statsSync().set_Coin_Event();
        EXPECT_EQ(hud.GemButton.shown(), 2 * gems <= 3 * price)
            << gems << " gems, a power aim costs " << price;
    }
}

TEST(GameMultiplayerUITest, TeamHasThePointsOfBothPlayers) {
    Table table(3, true, GameModeEnum::FREESTYLE);
    for (int seat = 0; seat < 4; ++seat) table.scores().setPlayerScoreFromServer(seat, 10 << seat);
    table.hud().updateScores();
    EXPECT_EQ(table.hud().player1UI.totalScoreValue.text(), "100/170");
    EXPECT_EQ(table.hud().player2UI.totalScoreValue.text(), "50/170");
}

TEST(GameMultiplayerUITest, HeartsAndLevelsAreUpdatedFromRecords) {
    for (bool four : {false, true}) {
        SCOPED_TRACE(four);
        Table table(0, four);
        auto& players = localStorage().node_P.emplace();
        players.player1 = Node_P_ij{.total_heart = 1};
        players.player2 = Node_P_ij{.total_heart = 3};
        players.UsersLeftStatus["j"] = 1;
        table.link->onPlayers();
        auto& hud = table.hud();
        EXPECT_EQ(hud.player1UI.hearts, 2);
        EXPECT_EQ(hud.player2UI.hearts, 0);
        EXPECT_TRUE(hud.player2UI.Left_txt.shown());
        EXPECT_FALSE(hud.player1UI.Left_txt.shown());

        table.scores().setPlayerCoinColorFromServer(0, Tokens::Black, 2);
        auto& users = localStorage().node_U.emplace();
        users.Player2_Stats.emplace().multiplayerStats.level = 44;
        users.total_token = 9;
        EXPECT_EQ(hud.player2UI.tokens, 6);
        hud.gameManager.on_node_U_response(users);
        table.link->onUsers(users);
        EXPECT_EQ(hud.player2UI.tokens, 9);
        EXPECT_EQ(hud.player2UI.Levelvalue.text(), "44");
        EXPECT_EQ(hud.player1UI.blackCoinScore.value, 2) << "the record must not reset the counter";
    }
}

TEST(GameMultiplayerUITest, PrizeCountsUpOnlyInANewMatch) {
    Table table(0, false, GameModeEnum::BW, true);
    auto& hud = table.hud();
    EXPECT_EQ(hud.prize.text(), "0");
    std::vector<std::string> sums;
    for (int frame = 0; frame < 200; ++frame) {
        table.step();
        if (sums.empty() || hud.prize.text() != sums.back()) sums.push_back(hud.prize.text());
    }
    EXPECT_EQ(sums.back(), "9000");
    EXPECT_GT(sums.size(), 10u);
    EXPECT_EQ(hud.payments, 1);

    Table again(0, false);
    again.step(3);
    EXPECT_EQ(again.hud().prize.text(), "9000") << "a rejoined match shows the full prize";
    EXPECT_EQ(again.hud().payments, 0);
}

struct Results : Object, OnlineResults {
    Results() { standIn<OnlineResults>(*this); }
    Screen& gameOver(Object& scene, GameManager&, int winnerSeat, const WinnerNode&,
                     int privateType) override {
        seat = winnerSeat;
        kind = privateType;
        return scene.make<MatchNote>();
    }
    int seat = -2, kind = -2;
};

// The record names one winner. In a match of four, the winner's partner wins, too.
TEST(GameMultiplayerUITest, WinnerRecordEndsTheMatch) {
    const struct {
        bool four;
        int own;
        const char* winner;
        int seat;
        bool won;
    } cases[] = {
        {false, 0, "i", 0, true}, {false, 2, "i", 0, false},  {false, 2, "j", 2, true},
        {true, 1, "j", 1, true},  {true, 1, "l", 3, true},    {true, 2, "l", 3, false},
        {true, 2, "i", 0, true},  {false, 0, "x", -1, false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::string(c.winner) + (c.four ? " of four, own " : ", own ") + std::to_string(c.own));
        Table table(c.own, c.four);
        auto& results = table.game.make<Results>();
        WinnerNode winner;
        winner.winner_id = c.winner;
        table.hud().gameManager.endMatch();
        table.link->onWinner(winner, 1);
        EXPECT_EQ(table.hud().confetti, c.won);
        table.step(c.won ? 4.9 : 1.4);
        EXPECT_TRUE(table.hud().IsWinOrLossToastShown);
        EXPECT_EQ(results.seat, -2);
        table.step(0.2);
        EXPECT_EQ(results.seat, c.seat);
        EXPECT_EQ(results.kind, 1);
        table.step(0.3);
        EXPECT_FALSE(table.hud().shown());
        EXPECT_EQ(table.game.failures(), 0);
    }
}

} // namespace
