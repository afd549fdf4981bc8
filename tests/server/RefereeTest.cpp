#include "server/match/Referee.h"

#include "match/PlayedMatch.h"

#include <gmock/gmock.h>

namespace {

/// A shot at a device; it says how its board looks then.
TokensFinalPosition boardOf(GameManager& match) {
    std::array<TokenPlace, Tokens::Count> places;
    for (auto& coin : match.board.coins)
        places[size_t(coin.coinIndex)] = {coin.isCoinActive() ? TokenPlace::OnBoard : TokenPlace::Pocketed,
                                          coin.position()};
    return TurnRecord::of(match.rules.match, match.scores, places);
}

/// Lets a device and the server go on from each board with the same shot.
struct Link : Object, MatchLink {
    explicit Link(GameManager& match) : match(match) { provide<MatchLink>(*this); }

    bool isConnected() const override { return true; }
    bool isOwnTurn() const override { return true; }
    double turnAge() const override { return 0; }
    void sendAim(double, double, double) override {}
    void sendShot(double, double thrust, double yaw) override {
        shot = {match.currentPlayerTurn,
                float(match.dragger(match.currentPlayerTurn)->strikerBaseMover.baseMoverSlider.value),
                float(yaw), float(thrust)};
    }
    void shotSettled() override {
        match.changePlayerTurn();
        isSettled = true;
    }
    void addTokenPotted(int) override {}
    void fireXpEvent(const std::string& event, int) override { events += event; }

    GameManager& match;
    Referee::Shot shot;
    bool isSettled = false;
    std::string events;
};

TEST(RefereeTest, PlaysEachShotAsItsDeviceDidToTheBit) {
    int shots = 0;
    for (auto mode : {GameModeEnum::BW, GameModeEnum::FREESTYLE}) {
        PlayedMatch table(mode, 60, 5, GameTypeEnum::MULTIPLAYER, 0);
        auto& match = table.match();
        auto& link = table.game.make<Link>(match);
        auto& own = localStorage().online_me_playerIndex;
        match.rules.match.totalTokenForAPlayerInMultiplayer = 9;
        auto record = boardOf(match);
        for (int seat = 0;;) {
            own = seat;
            match.showProfile();
            // As every device does with a record.
            auto turn = TurnRecord::read(record, false);
            ASSERT_TRUE(turn);
            for (auto& coin : match.board.coins)
                if (auto& place = *turn->tokens[size_t(coin.coinIndex)]; place.kind == TokenPlace::OnBoard)
                    coin.place(place.spot);
            turn->applyTo(match.rules.match, match.scores);
            match.startTurn(seat);
            table.step(1);
            Hand hand(match, [&] { table.step(); });
            link.isSettled = false;
            link.events.clear();
            ASSERT_TRUE(hand.play(hand.choose()));
            while (!link.isSettled) table.step();
            ++shots;

            auto verdict = Referee::judge(match.rules.match, record, link.shot);
            ASSERT_TRUE(verdict);
            record = boardOf(match);
            EXPECT_EQ(recordText(verdict->board), recordText(record)) << shots;
            std::string events;
            for (auto& [event, by] : verdict->events) events += event;
            EXPECT_EQ(events, link.events);
            bool isOver = match.rules.match.isGameOver;
            if (mode == GameModeEnum::FREESTYLE)
                isOver |= std::max(match.scores.getPlayerScore(0), match.scores.getPlayerScore(2)) >= 160;
            EXPECT_EQ(verdict->next, isOver ? -1 : match.currentPlayerTurn);
            if (isOver) break;
            seat = match.currentPlayerTurn;
            if (testing::Test::HasFailure()) return;
        }
    }
    EXPECT_GT(shots, 20);
}

} // namespace
