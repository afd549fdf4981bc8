/*
 * Plays online matches against a fake server and opponent in the same process, and checks what
 * this device sends, who gets the turn and how a match ends. The fake starts a turn, one side
 * shoots, and once the match reports the shot as settled, the fake lets the match choose the next
 * player and starts that turn or ends the match. Nothing moves until a test starts the first turn.
 * Some tests bypass this cycle and report pockets and fouls straight to the match or its rules.
 */
#include "match/PlayedMatch.h"
#include "shared/session/LocalStorage.h"

#include <gmock/gmock.h>

namespace {

constexpr int First = 0, Second = 2; // seats

/// Fake of the server and of the opponent's device. It starts the turns, and plays the opponent's shots.
class Opponent : public Object, public MatchLink {
public:
    Opponent(GameManager& match, int seat) : match(match), seat(seat) { provide<MatchLink>(*this); }

    void startTurn(int shooter) {
        hasFired = false;
        match.startTurn(shooter);
        if (shooter == seat) later("play", 1, [this] { play(); });
    }

    /// Messages from this device
    int receivedBoards = 0, receivedShots = 0, receivedAims = 0;
    int tokensForDailyTasks = 0; ///< as counted by this device

    /// Seconds between the start of a turn and the message about it to this device.
    double messageDelay = 0;

private:
    // Sets position, direction and thrust directly on the dragger instead of moving a finger. The
    // shot doesn't count as one from this device, so `hasFired` stays false until the board
    // settles.
    void play() {
        auto shot = Hand(match, {}).easiestShot();
        auto& dragger = *match.dragger(seat);
        dragger.strikerBaseMover.setDirectValue(shot.slider);
        dragger.turnTo(shot.yaw);
        dragger.thrust = BoardSheet::thrust(shot.pull);
        EXPECT_TRUE(dragger.cpuMouseUp());
    }

    bool isConnected() const override { return true; }
    // Answers from the view of this device: its turn counts as its own only until its shot arrives
    // here.
    bool isOwnTurn() const override { return match.currentPlayerTurn() != seat && !hasFired; }
    double elapsedTurnTime() const override { return messageDelay; }
    void sendAim(double, double, double) override { ++receivedAims; }
    void sendShot(double, double, double) override {
        // Only shots of this device may be sent. This fails if the opponent's simulated shot is
        // echoed back.
        EXPECT_NE(match.currentPlayerTurn(), seat);
        hasFired = true;
        ++receivedShots;
    }
    void shotSettled() override {
        // Shots of both sides end here, but only those of this device add 1. This must come before
        // `startTurn`, which clears the flag.
        receivedBoards += hasFired;
        match.changePlayerTurn();
        if (match.rules->match.isGameOver)
            match.endMatch();
        else
            startTurn(match.currentPlayerTurn());
    }
    void addTokenPotted(int count) override { tokensForDailyTasks += count; }
    void fireXpEvent(const std::string&, int) override {}

    GameManager& match;
    const int seat;
    // Whether this device has shot in the current turn. `sendShot` sets it and `startTurn` clears
    // it.
    bool hasFired = false;
};

/// Fixture with an online match. The test starts its turns with `opponent`.
struct OnlineMatch : PlayedMatch {
    explicit OnlineMatch(int ownSeat = First, GameModeEnum mode = GameModeEnum::BW, uint64_t seed = 1)
        : PlayedMatch(mode, /*fps=*/60, seed, GameTypeEnum::MULTIPLAYER, ownSeat),
          opponent(game.make<Opponent>(match(), ownSeat == First ? Second : First)) {}
    Opponent& opponent;
};

TEST(OnlineMatchTest, CompleteMatchOverAConnection) {
    for (int ownSeat : {First, Second})
        for (auto mode : {GameModeEnum::BW, GameModeEnum::FREESTYLE}) {
            SCOPED_TRACE(testing::Message() << "seat " << ownSeat << ", " << nameOf(mode));
            OnlineMatch table(ownSeat, mode, /*seed=*/3);
            auto& match = table.match();
            auto& opponent = table.opponent;
            table.step(3);
            EXPECT_EQ(match.currentPlayerTurn(), -1) << "the match waits until the server starts a turn";
            EXPECT_EQ(table.board().turn, ownSeat == First ? 0 : -180) << "players see their side in front";

            opponent.startTurn(First);
            // The hand advances the game through this callback, so frames that pass during its
            // gestures aren't counted by the loop below.
            Hand hand(match, [&] { table.step(); });
            // The limit of 60,000 frames is 1000 seconds at 60 fps. It keeps a match that never
            // ends from hanging the test.
            for (int frames = 0; !match.isGameOver && frames < 60 * 1000; ++frames) {
                if (match.currentPlayerTurn() == ownSeat && table.shooter().isStrikerRested())
                    hand.shoot(hand.easiestShot());
                table.step();
            }
            EXPECT_TRUE(match.isGameOver);
            EXPECT_GT(opponent.receivedShots, 1);
            // The counts also agree for the shot that ends the match, because the board is counted
            // before `endMatch`.
            EXPECT_EQ(opponent.receivedBoards, opponent.receivedShots)
                << "one board for each shot of this device";
            EXPECT_GT(opponent.receivedAims, opponent.receivedShots)
                << "the opponent sees how the player aims";
            EXPECT_GT(opponent.tokensForDailyTasks, 0);
            EXPECT_EQ(table.game.failures(), 0);
        }
}

TEST(OnlineMatchTest, TimeUpLeavesTheTurnToTheServer) {
    OnlineMatch table;
    table.opponent.messageDelay = 10; // so 20 of the 30 seconds are left
    table.opponent.startTurn(First);
    table.step(19.5);
    EXPECT_FALSE(table.match().isTurnSkipped);
    // With the delay of 10 seconds, the previous step brought the turn to 29.5 seconds, and this
    // one brings it to 30.5, past the limit of 30.
    table.step(1);
    EXPECT_TRUE(table.match().isTurnSkipped) << "the time is up";
    EXPECT_EQ(table.match().currentPlayerTurn(), First) << "only the server starts the next turn";
    table.opponent.startTurn(Second); // as the server does
    EXPECT_FALSE(table.match().isTurnSkipped);
}

// Panels show the number of tokens at the start, minus those on the board. The server's record about the
// players contains the number at the start.
TEST(OnlineMatchTest, PanelsCountFromTheTokensInTheUsersRecord) {
    constexpr int BlackToken = 0;
    OnlineMatch table;
    auto& match = table.match();
    table.opponent.startTurn(First);
    match.on_node_U_response({.total_token = 9});
    match.rules->tokenPocketed(BlackToken, /*pocket=*/0);
    match.changePlayerTurn();
    EXPECT_EQ(match.scores.getPlayerCoinCountForColor(First, Tokens::Black), 1) << "8 of 9 are on the board";
    EXPECT_EQ(match.scores.getPlayerCoinCountForColor(Second, Tokens::White), 0) << "all 9 are on the board";
}

// The first player's foul would pass the turn, if it still counted in the second player's shot.
TEST(OnlineMatchTest, FoulOfACancelledShotDoesNotAffectTheNextPlayer) {
    constexpr int WhiteToken = 9;
    OnlineMatch table;
    auto& match = table.match();
    table.opponent.startTurn(First);
    match.strikerPotted(/*pocket=*/0);
    match.cancelShot();

    // Goes to the match directly, because the fake's `startTurn` would also schedule a shot by the
    // opponent. The test reports the pocketed token itself.
    match.startTurn(Second);
    match.rules->tokenPocketed(WhiteToken, /*pocket=*/0);
    match.changePlayerTurn();
    EXPECT_EQ(match.currentPlayerTurn(), Second) << "the player pocketed an own token and shoots again";
}

TEST(OnlineMatchTest, MatchCanEndDuringAShot) {
    OnlineMatch table;
    auto& match = table.match();
    table.opponent.startTurn(First);
    constexpr int Token = 3;
    auto& token = table.board().coins[Token];
    // The token has to be gone first, otherwise the check below would pass without any return.
    token.disappearCoin();
    match.carryOut({Decide::ReturnToken{Token}});
    EXPECT_TRUE(token.isCoinActive()) << "the rules have returned the token to the board";

    table.step(1);
    Hand hand(match, [&] { table.step(); });
    hand.shoot(hand.easiestShot());
    // Makes sure that the striker is still moving, so that `endMatch` really interrupts a shot.
    ASSERT_FALSE(table.shooter().isStrikerRested());
    auto& hint = match.board.tokenColorToast;
    hint.ShowToast(First, /*forQueen=*/true);
    EXPECT_TRUE(hint.isShowing);

    int ends = 0;
    match.onGameOver.connect(&table.opponent, [&] { ++ends; });
    match.endMatch();
    match.endMatch();
    // Gives the interrupted shot time to settle. `hasFired` is still set, so a late call of
    // `shotSettled` would show up in `receivedBoards`.
    table.step(10);
    EXPECT_EQ(ends, 1) << "a match ends only once";
    EXPECT_FALSE(hint.isShowing) << "the hint about the queen is closed";
    EXPECT_EQ(table.opponent.receivedBoards, 0) << "no board is sent after the end of the match";
}

} // namespace
