#include "match/computer/AIHandler.h"

#include "match/PlayedMatch.h"

#include <gtest/gtest.h>

// The computer doesn't repeat a shot that it has played, because the shot would fail again. The only
// exception is a shot that missed its token because the computer aimed badly: it may work the next time.
TEST(AIHandlerTest, FailedShotIsRepeatedOnlyAfterABadAim) {
    const struct {
        const char* what;
        float aimError; ///< in degrees
        bool isTokenHit, isTriedAgain;
    } cases[] = {
        {.what = "bad aim, and a miss", .aimError = 3, .isTokenHit = false, .isTriedAgain = true},
        {.what = "bad aim, but a hit", .aimError = 3, .isTokenHit = true, .isTriedAgain = false},
        {.what = "good aim", .aimError = 0, .isTokenHit = false, .isTriedAgain = false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        PlayedMatch table;
        for (auto& coin : table.board().coins) coin.disappearCoin();
        auto& token = table.board().coins[0];
        const Vec2 position{-1.2f, 0.9f};
        token.show();
        token.place(position);
        AIHandler handler(table.match());
        handler.Init(/*seat=*/0, AITier::EASY);
        auto findShot = [&] {
            table.scene->run("search", handler.Process(/*seat=*/0));
            table.step(0.5);
            return handler.hit;
        };

        auto first = findShot();
        ASSERT_TRUE(first);
        table.scene->run("exclude", handler.excludeHit(/*seat=*/0, c.aimError));
        if (c.isTokenHit) token.place({0, 0});
        table.step(0.5);
        table.scene->stop("exclude"); // the turn ends
        token.place(position);        // returns the token, as after a foul

        auto second = findShot();
        EXPECT_EQ(second && second->isSameShot(*first), c.isTriedAgain);
    }
}
