#include "online/link/FakeOnline.h"

#include "records/Node_P.h"
#include "rules/ConstantsMp.h"
#include "server/World.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/StoredMatch.h"

namespace {

/// In these matches, the opponent is an automatic player on this device. The app reports them to the server.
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

// The server sets the status of each seat itself. So it refuses this request, and logs its path.
TEST_F(FakeOnlineTest, ServerRefusesTheStatusOfABot) {
    constexpr auto MatchId = "m1", BotsSeat = "j";
    const auto players = std::string("default/A/") + MatchId + "/P";
    auto& player = guest();
    Game::In in(player);
    Node_P seats{.player1 = Node_P_ij{.status = ConstantsMp::P_NODE_STATUS_ACTIVE, .total_heart = 2},
                 .player2 = Node_P_ij{.status = ConstantsMp::P_NODE_STATUS_ACTIVE}};
    setServerValue(players, recordJson(seats));
    localStorage().setLastServerId(1);
    localStorage().setLastGameId(MatchId);
    localStorage().node_P = seats;
    StoredMatch::i_from_NODE_P = ConstantsMp::P_NODE_STATUS_ACTIVE;

    FakeOnline::updateAutoBot(BotsSeat, ConstantsMp::P_NODE_STATUS_BOT);
    wait(1);
    EXPECT_THAT(serverLog, testing::Contains(testing::HasSubstr(players + "/")));
}

} // namespace
