#include "rooms/result/Standing.h"

#include "Game.h"
#include "platform/App.h"

#include <gtest/gtest.h>

namespace {

TEST(Standing, GrowsThroughAllLevelsBetween) {
    App game{{.assets = "assets"}};
    App::Enter in(game);
    installGame(game);
    // By the built-in table: 100 for each of the levels 2 to 5, 200 for 6 and 7, 2000 for 175, the last.
    struct {
        Standing from, to;
        double part;
        Standing now;
    } cases[] = {
        {{1, 20}, {1, 70}, 0, {1, 20}},
        {{1, 20}, {1, 70}, 0.5, {1, 45}},
        {{1, 20}, {1, 70}, 1, {1, 70}},
        {{4, 90}, {5, 10}, 0.45, {4, 99}},
        {{4, 90}, {5, 10}, 0.5, {5, 0}},
        {{4, 50}, {7, 50}, 0.5, {6, 0}}, // 50 + 200 + 200 + 50
        {{175, 100}, {175, 300}, 0.5, {175, 200}},
        {{3, 50}, {2, 10}, 0.3, {2, 10}}, // the server has thought better of it
    };
    for (auto& c : cases) {
        auto now = onTheWay(c.from, c.to, c.part);
        EXPECT_TRUE(now == c.now) << c.from.level << " to " << c.to.level << ": " << now.level << ", "
                                  << now.xp;
    }
}

} // namespace
