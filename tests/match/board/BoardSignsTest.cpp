#include "drive/MatchByHand.h"
#include "match/board/Board.h"
#include "match/board/BoardPrefs.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// Fixture for the callouts and hints of a board. There are no players.
struct BoardSignsTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Board& board = game.make<Board>(2);
    Node &small = *board.callouts.node("small"), &wide = *board.callouts.node("wide");

    BoardSignsTest() { matchByHand().GameType = GameTypeEnum::LOCAL; }
    void wait(double seconds) {
        for (int i = 0; i < std::lround(seconds * 60); ++i) game.tick(1 / 60., 0);
    }
    std::string text(const Node& banner) { return static_cast<Text*>(banner.node("text"))->text(); }
};

TEST_F(BoardSignsTest, SmallCalloutsComeOneAtATime) {
    board.callouts.pocketName = 2;
    EXPECT_TRUE(board.callouts.show(Callout::Combo, 0, 3));
    EXPECT_EQ(text(small), "COMBO SHOT x3");
    EXPECT_EQ(std::get<int>(small.field("pocket")->read()), 2);
    EXPECT_FALSE(board.callouts.show(Callout::Streak, 0, 2));
    EXPECT_FALSE(board.callouts.show(Callout::Queen, 0));
    EXPECT_TRUE(board.callouts.show(Callout::YouWin, 0)) << "a result is shown immediately";
    wait(1.5);
    EXPECT_FALSE(small.shown());
    EXPECT_TRUE(wide.shown());
    wait(1);
    EXPECT_FALSE(board.callouts.alreadyAToast());

    // The callout of a long streak must not block the next callout.
    EXPECT_TRUE(board.callouts.show(Callout::Streak, 0, 7));
    EXPECT_EQ(text(small), "WIZARD STREAK x4");
    wait(1.5);
    EXPECT_TRUE(board.callouts.show(Callout::Foul, 0));
}

TEST_F(BoardSignsTest, CalloutsAppearOnlyForPlayersAtThisDevice) {
    struct {
        GameTypeEnum type;
        TeamUpEnum team;
        std::vector<int> seats;
    } cases[] = {
        {GameTypeEnum::LOCAL, {}, {0, 1, 2, 3}},
        {GameTypeEnum::COMPUTER, {}, {0}},
        {GameTypeEnum::TEAM_UP, TeamUpEnum::SOLO, {0}},
        {GameTypeEnum::TEAM_UP, TeamUpEnum::DUO, {0, 2}},
        {GameTypeEnum::TEAM_UP, TeamUpEnum::VSSOLO, {0, 1}},
        {GameTypeEnum::TEAM_UP, TeamUpEnum::VSDUO, {0, 1, 2, 3}},
        {GameTypeEnum::SUPERSHOT, {}, {}}, // trick shots have no fouls
    };
    for (auto& c : cases) {
        matchByHand().GameType = c.type;
        matchByHand().TeamUpType = c.team;
        std::vector<int> seen;
        for (int seat = 0; seat < 4; ++seat) {
            if (board.callouts.show(Callout::Foul, seat)) seen.push_back(seat);
            wait(1.5);
        }
        EXPECT_EQ(seen, c.seats) << nameOf(c.type) << " " << nameOf(c.team);
    }
}

TEST_F(BoardSignsTest, ColourHintWaitsForThePreviousHint) {
    auto& note = board.tokenColorToast;
    note.ShowToast(0);
    EXPECT_EQ(static_cast<Text*>(note.node("text"))->text(), "Pot the black tokens");
    note.ShowToast(2);
    wait(3);
    EXPECT_EQ(note.puck.get(), "black");
    note.HideToast_OnTurn();
    wait(0.4);
    EXPECT_EQ(note.puck.get(), "black");
    wait(0.2);
    EXPECT_EQ(note.puck.get(), "white");
    EXPECT_TRUE(note.isShowing);
    note.HideToast_OnTurn();
    wait(0.6);
    EXPECT_FALSE(note.isShowing);
}

TEST_F(BoardSignsTest, EveryStartPatternFits) {
    for (int pattern = 0; pattern < 6; ++pattern) {
        Prefs::TokenSetNoOffline = pattern;
        Prefs::TokenRotaionOffline = 17;
        board.tokenController.loadRotateToken();
        for (auto& coin : board.coins)
            for (auto& other : board.coins)
                EXPECT_TRUE(&coin == &other || distance(coin.position(), other.position()) > 0.34f)
                    << pattern << ": " << coin.coinIndex << " on " << other.coinIndex;
        EXPECT_NEAR(board.coins[18].position().length(), 0, 1e-5);
    }
    Vec2 usual = board.coins[0].position();
    Prefs::TokenRotaionOffline = 0;
    board.tokenController.loadRotateToken();
    EXPECT_NE(board.coins[0].position(), usual) << "the pattern is rotated at random";
}

TEST_F(BoardSignsTest, QueenIsHighlightedWithTheLastToken) {
    auto& tokens = board.tokenController;
    auto hints = [&](int kind, bool hint = true) {
        tokens.Start_Token_Shine(kind, hint);
        return tokens.QueenAnim.get();
    };
    EXPECT_FALSE(hints(CoinController::COIN_BLACK));
    for (int i = 1; i < 9; ++i) board.coins[i].disappearCoin();
    EXPECT_TRUE(hints(CoinController::COIN_BLACK));
    EXPECT_FALSE(hints(CoinController::COIN_BLACK, false));
    EXPECT_FALSE(hints(CoinController::COIN_WHITE));
    EXPECT_FALSE(hints(CoinController::COIN_ALL));
    board.coins[18].disappearCoin();
    EXPECT_FALSE(hints(CoinController::COIN_BLACK));

    wait(2);
    int passes = 0;
    tokens.blackShine.onChange.connect(&tokens, [&](bool on) { passes += on; });
    hints(CoinController::COIN_BLACK);
    wait(12);
    EXPECT_EQ(passes, 3);
    tokens.Stop_Token_Shine();
    wait(12);
    EXPECT_EQ(passes, 3);
}

} // namespace
