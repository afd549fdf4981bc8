#include "drive/MatchByHand.h"
#include "match/board/Board.h"
#include "match/board/BoardPrefs.h"

#include <gmock/gmock.h>

namespace {

/// Fixture for the callouts and hints of a board. There are no players.
struct BoardSignsTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Board& board = game.make<Board>(2);
    Node &smallBanner = *board.callouts.node("small"), &wideBanner = *board.callouts.node("wide");

    BoardSignsTest() { matchByHand().GameType = GameTypeEnum::LOCAL; }
    void wait(double seconds) {
        for (int i = 0; i < std::lround(seconds * 60); ++i) game.tick(1 / 60., 0);
    }
    std::string textOf(const Node& banner) { return static_cast<Text*>(banner.node("text"))->text(); }
    /// Returns false if the callout isn't shown.
    bool show(Callout callout, int count = 0) { return board.callouts.show(callout, /*seat=*/0, count); }
};

// Small callouts are shown for 1.4 seconds, and results for 2.4.
TEST_F(BoardSignsTest, SmallCalloutsComeOneAtATime) {
    constexpr int Pocket = 2;
    board.callouts.pocketName = Pocket;
    EXPECT_TRUE(show(Callout::Combo, 3));
    EXPECT_EQ(textOf(smallBanner), "COMBO SHOT x3");
    EXPECT_EQ(std::get<int>(smallBanner.field("pocket")->read()), Pocket) << "it appears at this pocket";
    EXPECT_FALSE(show(Callout::Streak, 2)) << "the combo is still shown";
    EXPECT_FALSE(show(Callout::Queen));
    EXPECT_TRUE(show(Callout::YouWin)) << "a result is shown immediately";
    wait(1.5);
    EXPECT_FALSE(smallBanner.shown());
    EXPECT_TRUE(wideBanner.shown());
    wait(1);
    EXPECT_FALSE(board.callouts.alreadyAToast());

    // The callout of a long streak must not block the next callout.
    EXPECT_TRUE(show(Callout::Streak, 7));
    EXPECT_EQ(textOf(smallBanner), "WIZARD STREAK x4") << "there is no text for longer streaks";
    wait(1.5);
    EXPECT_TRUE(show(Callout::Foul));
}

TEST_F(BoardSignsTest, CalloutsAppearOnlyForPlayersAtThisDevice) {
    struct {
        GameTypeEnum type;
        TeamUpEnum team;
        std::vector<int> seatsOfPeople; ///< the computer plays the others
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
        std::vector<int> seatsWithCallout;
        for (int seat = 0; seat < 4; ++seat) {
            if (board.callouts.show(Callout::Foul, seat)) seatsWithCallout.push_back(seat);
            wait(1.5); // until the callout disappears
        }
        EXPECT_EQ(seatsWithCallout, c.seatsOfPeople) << nameOf(c.type) << " " << nameOf(c.team);
    }
}

TEST_F(BoardSignsTest, ColourHintWaitsForThePreviousHint) {
    auto& hint = board.tokenColorToast;
    hint.ShowToast(/*seat=*/0);
    EXPECT_EQ(textOf(hint), "Pot the black tokens");
    hint.ShowToast(/*seat=*/2);
    wait(3);
    EXPECT_EQ(hint.puck.get(), "black") << "the hint stays until the turn ends";

    hint.HideToast_OnTurn(); // takes half a second
    wait(0.4);
    EXPECT_EQ(hint.puck.get(), "black");
    wait(0.2);
    EXPECT_EQ(hint.puck.get(), "white");
    EXPECT_TRUE(hint.isShowing);

    hint.HideToast_OnTurn();
    wait(0.6);
    EXPECT_FALSE(hint.isShowing);
}

// Tokens start in one of several patterns, which is turned by a random angle. Developers can choose both.
TEST_F(BoardSignsTest, EveryStartPatternFits) {
    constexpr int Patterns = 6, RandomAngle = 0;
    constexpr float TokenDiameter = 0.34f;
    for (int pattern = 0; pattern < Patterns; ++pattern) {
        Prefs::TokenSetNoOffline = pattern;
        Prefs::TokenRotaionOffline = 17; // degrees
        board.tokenController.loadRotateToken();
        for (auto& coin : board.coins)
            for (auto& other : board.coins)
                EXPECT_TRUE(&coin == &other || distance(coin.position(), other.position()) > TokenDiameter)
                    << pattern << ": " << coin.coinIndex << " on " << other.coinIndex;
        EXPECT_NEAR(board.coins[Tokens::Queen].position().length(), 0, 1e-5) << "the queen is in the middle";
    }
    Vec2 before = board.coins[0].position();
    Prefs::TokenRotaionOffline = RandomAngle;
    board.tokenController.loadRotateToken();
    EXPECT_NE(board.coins[0].position(), before) << "the pattern has another angle";
}

// The queen must be pocketed before a player's last token, so she is highlighted when only one is left.
TEST_F(BoardSignsTest, QueenIsHighlightedWithTheLastToken) {
    constexpr int Black = CoinController::COIN_BLACK, White = CoinController::COIN_WHITE,
                  All = CoinController::COIN_ALL;
    auto& tokens = board.tokenController;
    auto isQueenHighlightedFor = [&](int colour, bool hintsAtQueen = true) {
        tokens.Start_Token_Shine(colour, hintsAtQueen);
        return tokens.QueenAnim.get();
    };
    EXPECT_FALSE(isQueenHighlightedFor(Black));
    for (int black = 1; black < 9; ++black) board.coins[black].disappearCoin(); // all but token 0
    EXPECT_TRUE(isQueenHighlightedFor(Black));
    EXPECT_FALSE(isQueenHighlightedFor(Black, /*hintsAtQueen=*/false)) << "no hint in an opponent's turn";
    EXPECT_FALSE(isQueenHighlightedFor(White)) << "all white tokens are left";
    EXPECT_FALSE(isQueenHighlightedFor(All)) << "for a player of both colours, 10 tokens are left";
    board.coins[Tokens::Queen].disappearCoin();
    EXPECT_FALSE(isQueenHighlightedFor(Black));

    // A light passes over the black tokens every 5 seconds until it is stopped.
    wait(2);
    int passes = 0;
    tokens.blackShine.onChange.connect(&tokens, [&](bool isShining) { passes += isShining; });
    tokens.Start_Token_Shine(Black, /*hintsAtQueen=*/true);
    wait(12);
    EXPECT_EQ(passes, 3) << "after 0, 5 and 10 seconds";
    tokens.Stop_Token_Shine();
    wait(12);
    EXPECT_EQ(passes, 3);
}

} // namespace
