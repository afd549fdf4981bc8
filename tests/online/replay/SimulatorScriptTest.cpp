#include "online/replay/SimulatorScript.h"

#include "match/PlayedMatch.h"

#include <gtest/gtest.h>

namespace {

TEST(SimulatorScriptTest, ReplayMovesOnlyRecordedPieces) {
    PlayedMatch table;
    RecorderScript recorder(table.game.make<Object>(), table.board());
    auto &token = table.board().coins[3], &other = table.board().coins[4];
    const Vec2 restPosition{1, 1}, positionOfOther = other.position();

    // The token was hit after half a second, was at (1, 0) after a second, and then went on to its current
    // position. The recording of the other token is incomplete, and must be ignored.
    recorder.coins[3] = {.collisions_position_list = {{0, 0}, {1, 0}}, .collision_time_list = {0.5f, 1}};
    recorder.coins[4] = {.collisions_position_list = {{0, 0}}, .collision_time_list = {}};
    token.place(restPosition);
    recorder.addPositionsData();
    // Each point has the form "x,height,z,time". The last one is the current position, 0.3 seconds later.
    const std::map<std::string, std::string> recordedPaths{{"coin_3", "0,0,0,0.5:1,0,0,1:1,0,1,1.3"}};
    EXPECT_EQ(recorder.shotFired_data, recordedPaths);

    SimulatorScript simulator(table.game.make<Object>(), recorder);
    int finishedReplays = 0;
    simulator.showViews.connect(&simulator, [&] { ++finishedReplays; });
    simulator.simulateCoins();
    table.step(0.9);
    EXPECT_NEAR(token.position().x, 0.8, 0.05) << "after 0.4 of the 0.5 seconds from x = 0 to x = 1";
    EXPECT_NEAR(token.position().z, 0, 0.1);
    table.step(1);
    EXPECT_EQ(token.position(), restPosition);
    EXPECT_EQ(other.position(), positionOfOther);
    table.step(3);
    EXPECT_EQ(finishedReplays, 1);
    EXPECT_TRUE(recorder.shotFired_data.empty());

    token.place({-1, -1});
    recorder.restoreLastCoinsPositons();
    EXPECT_EQ(token.position(), restPosition) << "the position at the end of the recording";
}

} // namespace
