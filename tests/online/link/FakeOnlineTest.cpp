#include "online/link/FakeOnline.h"

#include "server/World.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/StoredMatch.h"

namespace {

TEST_F(World, ABetAgainstAnAutomaticPlayerIsSettledOnlyByTheServersAnswer) {
    auto& player = guest();
    World::Game::In in(player);
    localStorage().fakeBetId = 4;
    StoredMatch::LastFakeBetId = 4;
    FakeOnline::startFakeOnline();
    wait(1);
    EXPECT_EQ(localStorage().fakeBetId, 4);
    player.lines().isCut = true;
    FakeOnline::fakeOnlineLeftBot();
    wait(15);
    EXPECT_EQ(StoredMatch::LastFakeBetId.get(), 4) << "nobody has heard of it";
    player.lines().isCut = false;
    wait(10);
    FakeOnline::fakeOnlineGameOver({{"c", 3}});
    wait(1);
    EXPECT_EQ(StoredMatch::LastFakeBetId.get(), -1);
}

} // namespace
