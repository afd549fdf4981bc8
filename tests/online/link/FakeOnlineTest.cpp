#include "online/link/FakeOnline.h"

#include "rules/ConstantsMp.h"
#include "server/World.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/StoredMatch.h"

namespace {

TEST_F(World, BetAgainstABotIsClearedOnlyByTheServersAnswer) {
    auto& player = guest();
    World::Game::In in(player);
    localStorage().fakeBetId = 4;
    StoredMatch::LastFakeBetId = 4;
    FakeOnline::startFakeOnline();
    wait(1);
    EXPECT_EQ(localStorage().fakeBetId, 4);
    player.connector().isOffline = true;
    FakeOnline::fakeOnlineLeftBot();
    wait(15);
    EXPECT_EQ(StoredMatch::LastFakeBetId.get(), 4) << "the server hasn't answered";
    player.connector().isOffline = false;
    wait(10);
    FakeOnline::fakeOnlineGameOver({{"c", 3}});
    wait(1);
    EXPECT_EQ(StoredMatch::LastFakeBetId.get(), -1);
}

TEST_F(World, BotStatusIsSentWithTheOtherSeatsStatus) {
    auto& player = guest();
    World::Game::In in(player);
    setServerValue("default/A/m1/P", {{"i", {{"s", 1}, {"c", 2}}}, {"j", {{"s", 1}, {"c", 0}}}});
    localStorage().setLastServerId(1);
    localStorage().setLastGameId("m1");
    localStorage().node_P = readRecord<Node_P>(serverValue("default/A/m1/P"));
    StoredMatch::i_from_NODE_P = 1;
    FakeOnline::updateAutoBot("j", ConstantsMp::P_NODE_STATUS_BOT);
    wait(1);
    EXPECT_THAT(serverLog, testing::Contains(testing::HasSubstr("default/A/m1/P/")))
        << "this server rejects the write, because it sets the status itself";
}

} // namespace
