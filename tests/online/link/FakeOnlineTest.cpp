#include "online/link/FakeOnline.h"

#include "records/Node_P.h"
#include "rules/ConstantsMp.h"
#include "server/World.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/StoredMatch.h"

namespace {

/// Fixture for matches against a bot on the same device, which only look like online matches.
struct FakeOnlineTest : World {};

// The app stores the bet of such a match until the server has processed the result.
TEST_F(FakeOnlineTest, BetIsClearedOnlyByTheServersAnswer) {
    constexpr int Bet = 4, NoBet = -1;
    auto& player = guest();
    Game::In in(player);
    localStorage().fakeBetId = Bet;
    StoredMatch::LastFakeBetId = Bet;
    FakeOnline::startFakeOnline();
    wait(1);
    EXPECT_EQ(localStorage().fakeBetId, Bet);

    player.connector().isOffline = true;
    FakeOnline::fakeOnlineLeftBot(); // reports that the player has left the match
    wait(15);
    EXPECT_EQ(StoredMatch::LastFakeBetId.get(), Bet) << "the server hasn't answered";

    player.connector().isOffline = false;
    wait(10);
    FakeOnline::fakeOnlineGameOver({{"c", 3}}); // the board of turn 3
    wait(1);
    EXPECT_EQ(StoredMatch::LastFakeBetId.get(), NoBet);
}

// The server itself decides whether a person or a bot plays a seat. So it refuses the app's request, and logs
// its path.
TEST_F(FakeOnlineTest, ServerRefusesTheStatusOfABot) {
    constexpr int Person = ConstantsMp::P_NODE_STATUS_ACTIVE, Bot = ConstantsMp::P_NODE_STATUS_BOT;
    const Node_P players{.player1 = {{.status = Person, .total_heart = 2}}, .player2 = {{.status = Person}}};
    setServerValue("default/A/m1/P", recordJson(players));
    Game::In in(guest());
    localStorage().setLastServerId(1);
    localStorage().setLastGameId("m1");
    localStorage().node_P = players;
    StoredMatch::i_from_NODE_P = Person;

    FakeOnline::updateAutoBot("j", Bot); // in the second seat
    wait(1);
    EXPECT_THAT(serverLog, testing::Contains(testing::HasSubstr("default/A/m1/P/")));
}

} // namespace
