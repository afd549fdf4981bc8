#include "match/PlayedMatch.h"
#include "shared/session/LocalStorage.h"

#include <gmock/gmock.h>

namespace {

/// Fake of the server and of the opponent's device. It starts the turns, and plays the opponent's shots.
class Opponent : public Object, public MatchLink {
public:
    Opponent(GameManager& match, int seat) : match(match), seat(seat) { provide<MatchLink>(*this); }

    void openTurn(int shooter) {
        hasFired = false;
        match.startTurn(shooter);
        if (shooter == seat) later("play", 1, [this] { play(); });
    }

    int boards = 0, shots = 0, aims = 0, potted = 0;
    std::string events;
    double age = 0; ///< age of a turn in seconds when this device is notified

private:
    void play() {
        auto shot = Hand(match, {}).choose();
        auto& dragger = *match.dragger(seat);
        dragger.strikerBaseMover.setDirectValue(shot.slider);
        dragger.turnTo(shot.yaw);
        dragger.thrust = BoardSheet::thrust(shot.pull);
        EXPECT_TRUE(dragger.cpuMouseUp());
    }

    bool isConnected() const override { return true; }
    bool isOwnTurn() const override { return match.currentPlayerTurn() != seat && !hasFired; }
    double elapsedTurnTime() const override { return age; }
    void sendAim(double, double, double) override { ++aims; }
    void sendShot(double, double, double) override {
        EXPECT_NE(match.currentPlayerTurn(), seat);
        hasFired = true;
        ++shots;
    }
    void shotSettled() override {
        boards += hasFired;
        match.changePlayerTurn();
        if (match.rules->match.isGameOver)
            match.endMatch();
        else
            openTurn(match.currentPlayerTurn());
    }
    void addTokenPotted(int count) override { potted += count; }
    void fireXpEvent(const std::string& event, int) override { events += event; }

    GameManager& match;
    const int seat;
    bool hasFired = false;
};

TEST(OnlineMatchTest, CompleteMatchOverALink) {
    for (int own : {0, 2})
        for (auto mode : {GameModeEnum::BW, GameModeEnum::FREESTYLE}) {
            SCOPED_TRACE(std::to_string(own) + std::string(nameOf(mode)));
            PlayedMatch table(mode, 60, 3, GameTypeEnum::MULTIPLAYER, own);
            auto& match = table.match();
            auto& link = table.game.make<Opponent>(match, 2 - own);
            table.step(3);
            EXPECT_EQ(match.currentPlayerTurn(), -1)
                << "the match waits until the link starts the first turn";
            EXPECT_EQ(table.board().turn, own == 0 ? 0 : -180);

            link.openTurn(0);
            Hand hand(match, [&] { table.step(); });
            for (int frames = 0; !match.isGameOver && frames < 60 * 1000; ++frames) {
                if (match.currentPlayerTurn() == own && table.shooter().isStrikerRested())
                    hand.play(hand.choose());
                table.step();
            }
            EXPECT_TRUE(match.isGameOver);
            EXPECT_GT(link.shots, 1);
            EXPECT_EQ(link.boards, link.shots) << "one board for each shot of this device";
            EXPECT_GT(link.aims, link.shots);
            EXPECT_GT(link.potted, 0);
            EXPECT_EQ(table.game.failures(), 0);
        }
}

TEST(OnlineMatchTest, TimeUpLeavesTheTurnToTheLink) {
    PlayedMatch table(GameModeEnum::BW, 60, 1, GameTypeEnum::MULTIPLAYER, 0);
    auto& link = table.game.make<Opponent>(table.match(), 2);
    link.age = 10;
    link.openTurn(0);
    table.step(19.5);
    EXPECT_FALSE(table.match().isTurnSkipped);
    table.step(1);
    EXPECT_TRUE(table.match().isTurnSkipped);
    EXPECT_EQ(table.match().currentPlayerTurn(), 0);
    link.openTurn(2);
    EXPECT_FALSE(table.match().isTurnSkipped);
}

TEST(OnlineMatchTest, PanelsCountFromTheTokensInTheUsersRecord) {
    PlayedMatch table(GameModeEnum::BW, 60, 1, GameTypeEnum::MULTIPLAYER, 0);
    auto& match = table.match();
    table.game.make<Opponent>(match, 2).openTurn(0);
    match.on_node_U_response({.total_token = 9});
    match.rules->tokenPocketed(0, 0);
    match.changePlayerTurn();
    EXPECT_EQ(match.scores.getPlayerCoinCountForColor(0, Tokens::Black), 1);
    EXPECT_EQ(match.scores.getPlayerCoinCountForColor(2, Tokens::White), 0);
}

TEST(OnlineMatchTest, FoulOfACancelledShotDoesNotAffectTheNextPlayer) {
    PlayedMatch table(GameModeEnum::BW, 60, 1, GameTypeEnum::MULTIPLAYER, 0);
    auto& match = table.match();
    table.game.make<Opponent>(match, 2).openTurn(0);
    match.strikerPotted(0);
    match.cancelShot();
    match.startTurn(2);
    match.rules->tokenPocketed(9, 0);
    match.changePlayerTurn();
    EXPECT_EQ(match.currentPlayerTurn(), 2) << "the player pocketed an own token and shoots again";
}

TEST(OnlineMatchTest, MatchCanEndDuringAShot) {
    PlayedMatch table(GameModeEnum::BW, 60, 1, GameTypeEnum::MULTIPLAYER, 0);
    auto& match = table.match();
    auto& link = table.game.make<Opponent>(match, 2);
    link.openTurn(0);
    table.board().coins[3].disappearCoin();
    match.carryOut({Decide::ReturnToken{3}});
    EXPECT_TRUE(table.board().coins[3].isCoinActive());

    table.step(1);
    Hand hand(match, [&] { table.step(); });
    hand.play(hand.choose());
    ASSERT_FALSE(table.shooter().isStrikerRested());
    auto& note = match.board.tokenColorToast;
    note.ShowToast(0, true);
    EXPECT_TRUE(note.isShowing);
    int ends = 0;
    match.onGameOver.connect(&link, [&] { ++ends; });
    match.endMatch();
    match.endMatch();
    table.step(10);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(note.isShowing) << "the hint about the queen is closed";
    EXPECT_EQ(link.boards, 0) << "no board is sent after the end of the match";
}

} // namespace
