#include "online/replay/SimulatorScript.h"

#include "match/PlayedMatch.h"

#include <gtest/gtest.h>

namespace {

TEST(SimulatorScriptTest, ReplayMovesOnlyRecordedPieces) {
    PlayedMatch table;
    RecorderScript recorder(table.game.make<Object>(), table.board());
    auto& token = table.board().coins[3];
    recorder.coins[3] = {{{0, 0}, {1, 0}}, {0.5f, 1}};
    recorder.coins[4] = {{{0, 0}}, {}}; // an incomplete recording is ignored
    token.place({1, 1});
    recorder.addPositionsData();
    EXPECT_EQ(recorder.shotFired_data,
              (std::map<std::string, std::string>{{"coin_3", "0,0,0,0.5:1,0,0,1:1,0,1,1.3"}}));

    auto others = table.board().coins[4].position();
    SimulatorScript simulator(table.game.make<Object>(), recorder);
    int shown = 0;
    simulator.showViews.connect(&simulator, [&] { ++shown; });
    simulator.simulateCoins();
    table.step(0.9);
    EXPECT_NEAR(token.position().x, 0.8, 0.05) << "the replay has the recorded timing";
    EXPECT_NEAR(token.position().z, 0, 0.1);
    table.step(1);
    EXPECT_EQ(token.position(), (Vec2{1, 1}));
    EXPECT_EQ(table.board().coins[4].position(), others);
    table.step(3);
    EXPECT_EQ(shown, 1);
    EXPECT_TRUE(recorder.shotFired_data.empty());

    token.place({-1, -1});
    recorder.restoreLastCoinsPositons();
    EXPECT_EQ(token.position(), (Vec2{1, 1}));
}

} // namespace
