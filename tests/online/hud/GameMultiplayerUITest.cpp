#include "Game.h"
#include "ReplaceService.h"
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

    Table(int ownSeat, bool fourSeats, GameModeEnum mode = GameModeEnum::BW, bool isNewMatch = false) {
        installGame(game);
        startGame(game, "ExitScene");
        step();
        link = &game.make<RealTimeMultiplayer>();
        step();
        link->isNewMatch = isNewMatch;
        openOnlineTable(ownSeat, fourSeats, mode);
        step(0.1);
    }
    void step(double seconds = 0) {
        for (int frames = std::max(1, int(seconds * 60 + 0.5)); frames > 0; --frames) game.tick(1 / 60., 0);
    }
    GameMultiplayerUI& hud() { return dynamic_cast<GameMultiplayerUI&>(*game.find<MatchHud>()); }
    ScoreManager& scores() { return hud().gameManager.scores; }
};

/// Returns the names on the player panels, in the order of the seats.
std::vector<std::string> panelNames(const GameMultiplayerUI& hud) {
    std::vector<std::string> names;
    for (int seat = 0; seat < 4; ++seat)
        if (auto* panel = hud.Get_CorrectPlayerUi_Ref(seat)) names.push_back(panel->nameTxt.text());
    return names;
}

// The player of this device has the first panel. The others follow in the order of their turns.
TEST(GameMultiplayerUITest, EachPlayerHasAPanelAndTheLocalPlayerIsFirst) {
    // In a match of two, Meenakshi has seat 0 and black, and Ana has seat 2. Long names are shortened.
    for (int ownSeat : {0, 2}) {
        SCOPED_TRACE(ownSeat);
        Table table(ownSeat, /*fourSeats=*/false);
        auto& hud = table.hud();
        EXPECT_EQ(hud.player1UI.playerIndex, ownSeat);
        EXPECT_EQ(hud.player1UI.blackCoinScore.shown(), ownSeat == 0);
        EXPECT_EQ(hud.player2UI.blackCoinScore.shown(), ownSeat == 2);
        EXPECT_THAT(panelNames(hud),
                    ownSeat == 0 ? ElementsAre("YOU", "Ana") : ElementsAre("Meenaks...", "YOU"));
    }

    // In a match of four, partners sit opposite each other: seats 0 and 2 have black, seats 1 and 3 white.
    const int pocketedTokens[] = {1, 2, 3, 4}, blackTokens = 1 + 3, whiteTokens = 2 + 4;
    const int seatWithQueen = 3;
    for (int ownSeat = 0; ownSeat < 4; ++ownSeat) {
        SCOPED_TRACE(ownSeat);
        Table table(ownSeat, /*fourSeats=*/true);
        auto& hud = table.hud();
        int seatsOfPanels[] = {hud.player1UI.playerIndex, hud.player2UI.playerIndex,
                               hud.partnerUI->playerIndex, hud.secondOpponentUI->playerIndex};
        EXPECT_THAT(seatsOfPanels,
                    ElementsAre(ownSeat, (ownSeat + 1) % 4, (ownSeat + 2) % 4, (ownSeat + 3) % 4));
        std::vector<std::string> names{"Meenaks...", "Maximil...", "Ana", "Wolfesc..."};
        names[size_t(ownSeat)] = "YOU";
        EXPECT_EQ(panelNames(hud), names);

        for (int seat = 0; seat < 4; ++seat) {
            auto colour = seat % 2 ? Tokens::White : Tokens::Black;
            table.scores().setPlayerCoinColorFromServer(seat, colour, pocketedTokens[seat]);
            table.scores().setPlayerCoinColorFromServer(seat, Tokens::Red, seat == seatWithQueen);
        }
        hud.updateScores();
        bool isBlack = ownSeat % 2 == 0;
        auto& blackPanel = isBlack ? hud.player1UI : hud.player2UI;
        auto& whitePanel = isBlack ? hud.player2UI : hud.player1UI;
        EXPECT_EQ(blackPanel.blackCoinScore.value, blackTokens) << "a panel counts the tokens of its team";
        EXPECT_EQ(whitePanel.whiteCoinScore.value, whiteTokens);
        EXPECT_FALSE(blackPanel.queenCoinScore.shown());
        EXPECT_TRUE(whitePanel.queenCoinScore.shown());
    }
}

// Power aims cost gems, so the button offers gems before the player runs out of them.
TEST(GameMultiplayerUITest, GemShopButtonAppearsOnlyWithFewGems) {
    Table table(/*ownSeat=*/0, /*fourSeats=*/false);
    auto& hud = table.hud();
    hud.powerUpBtn.show();
    constexpr int NextPrice = 1; // position in the list of prices, which rise with each use
    Prefs::Last_Used_Gem_Index = NextPrice;
    const int priceOfAim = PendingPowerUps::NextGemsCharge(NextPrice);
    const int few = priceOfAim * 3 / 2; // enough for one and a half power aims
    for (int gems : {0, few, few + 1}) {
        onlineStats().totalGems = gems;
        statsSync().set_Coin_Event(); // updates the displayed balance
        EXPECT_EQ(hud.GemButton.shown(), gems <= few) << gems << " gems, a power aim costs " << priceOfAim;
    }
}

TEST(GameMultiplayerUITest, TeamHasThePointsOfBothPlayers) {
    Table table(/*ownSeat=*/3, /*fourSeats=*/true, GameModeEnum::FREESTYLE);
    const int points[] = {10, 20, 40, 80}; // by seat
    for (int seat = 0; seat < 4; ++seat) table.scores().setPlayerScoreFromServer(seat, points[seat]);
    table.hud().updateScores();
    EXPECT_EQ(table.hud().player1UI.totalScoreValue.text(), "100/170")
        << "20 + 80 points. 170 is the default until the match's number of tokens is known";
    EXPECT_EQ(table.hud().player2UI.totalScoreValue.text(), "50/170") << "10 + 40";
}

// Players lose a heart for each turn that they miss. The server's records contain hearts and levels.
TEST(GameMultiplayerUITest, HeartsAndLevelsAreUpdatedFromRecords) {
    for (bool fourSeats : {false, true}) {
        SCOPED_TRACE(fourSeats);
        Table table(/*ownSeat=*/0, fourSeats);
        auto& hud = table.hud();
        // The local player has lost one of three hearts. The opponent, with the letter "j", has lost all.
        auto& players = localStorage().node_P.emplace();
        players.player1 = Node_P_ij{.total_heart = 1};
        players.player2 = Node_P_ij{.total_heart = 3};
        players.UsersLeftStatus["j"] = 1;
        table.link->onPlayers();
        EXPECT_EQ(hud.player1UI.hearts, 2);
        EXPECT_EQ(hud.player2UI.hearts, 0);
        EXPECT_TRUE(hud.player2UI.Left_txt.shown());
        EXPECT_FALSE(hud.player1UI.Left_txt.shown());

        table.scores().setPlayerCoinColorFromServer(0, Tokens::Black, 2);
        auto& users = localStorage().node_U.emplace();
        users.Player2_Stats.emplace().multiplayerStats.level = 44;
        users.total_token = 9; // of each colour
        EXPECT_EQ(hud.player2UI.tokens, 6) << "the default, until the record has arrived";
        hud.gameManager.on_node_U_response(users);
        table.link->onUsers(users);
        EXPECT_EQ(hud.player2UI.tokens, 9);
        EXPECT_EQ(hud.player2UI.Levelvalue.text(), "44");
        EXPECT_EQ(hud.player1UI.blackCoinScore.value, 2) << "the record must not reset the counter";
    }
}

// At the start of a match, both fees visibly flow into the prize. A player who rejoins the match has seen
// this.
TEST(GameMultiplayerUITest, PrizeCountsUpOnlyInANewMatch) {
    const std::string Prize = "9000"; // two fees of 5,000 coins, less 10%
    Table table(/*ownSeat=*/0, /*fourSeats=*/false, GameModeEnum::BW, /*isNewMatch=*/true);
    auto& hud = table.hud();
    EXPECT_EQ(hud.prize.text(), "0");
    std::vector<std::string> shownSums;
    for (int frame = 0; frame < 200; ++frame) {
        table.step();
        if (shownSums.empty() || hud.prize.text() != shownSums.back()) shownSums.push_back(hud.prize.text());
    }
    EXPECT_EQ(shownSums.back(), Prize);
    EXPECT_GT(shownSums.size(), 10u) << "the prize must grow in many small steps";
    EXPECT_EQ(hud.payments, 1) << "animations of the fees";

    Table rejoined(/*ownSeat=*/0, /*fourSeats=*/false);
    rejoined.step(3);
    EXPECT_EQ(rejoined.hud().prize.text(), Prize);
    EXPECT_EQ(rejoined.hud().payments, 0);
}

/// Records which result the match opens.
struct FakeResults : Object, OnlineResults {
    FakeResults() { replaceService<OnlineResults>(*this); }
    Screen& gameOver(Object& scene, GameManager&, int winnerSeat, const WinnerNode&,
                     int privateType) override {
        seat = winnerSeat;
        type = privateType;
        return scene.make<MatchNote>();
    }
    std::optional<int> seat, type;
};

// The record names one winner. In a match of four, the winner's partner wins, too.
TEST(GameMultiplayerUITest, WinnerRecordEndsTheMatch) {
    const struct {
        bool fourSeats;
        int ownSeat;
        const char* winner; ///< letter from the record: "i" and "j", or "i" to "l"
        int winnerSeat;
        bool hasWon; ///< the local player
    } cases[] = {
        {.fourSeats = false, .ownSeat = 0, .winner = "i", .winnerSeat = 0, .hasWon = true},
        {.fourSeats = false, .ownSeat = 2, .winner = "i", .winnerSeat = 0, .hasWon = false},
        {.fourSeats = false, .ownSeat = 2, .winner = "j", .winnerSeat = 2, .hasWon = true},
        {.fourSeats = true, .ownSeat = 1, .winner = "j", .winnerSeat = 1, .hasWon = true},
        {.fourSeats = true, .ownSeat = 1, .winner = "l", .winnerSeat = 3, .hasWon = true},
        {.fourSeats = true, .ownSeat = 2, .winner = "l", .winnerSeat = 3, .hasWon = false},
        {.fourSeats = true, .ownSeat = 2, .winner = "i", .winnerSeat = 0, .hasWon = true},
        // There is no such player.
        {.fourSeats = false, .ownSeat = 0, .winner = "x", .winnerSeat = -1, .hasWon = false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::string(c.winner) + (c.fourSeats ? " of four, own " : ", own ") +
                     std::to_string(c.ownSeat));
        Table table(c.ownSeat, c.fourSeats);
        auto& results = table.game.make<FakeResults>();
        constexpr int PrivateRoom = 1;
        table.hud().gameManager.endMatch();
        table.link->onWinner({.winner_id = c.winner}, PrivateRoom);
        EXPECT_EQ(table.hud().confetti, c.hasWon);

        // The result opens after 1.5 seconds, or after 5 seconds if there is a victory to celebrate.
        table.step(c.hasWon ? 4.9 : 1.4);
        EXPECT_TRUE(table.hud().IsWinOrLossToastShown);
        EXPECT_FALSE(results.seat);
        table.step(0.2);
        EXPECT_EQ(results.seat, c.winnerSeat);
        EXPECT_EQ(results.type, PrivateRoom);
        table.step(0.3);
        EXPECT_FALSE(table.hud().shown());
        EXPECT_EQ(table.game.failures(), 0);
    }
}

} // namespace
