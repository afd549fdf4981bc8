#include "match/computer/AIHandler.h"

#include "match/PlayedMatch.h"

#include <gtest/gtest.h>

TEST(AIHandlerTest, FailedShotIsBarredOnlyIfItWentAsPlanned) {
    const struct {
        float astray;
        bool tokenMoved, isTriedAgain;
    } cases[] = {{3, false, true}, {3, true, false}, {0, false, false}};
    for (auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        PlayedMatch table;
        for (auto& coin : table.board().coins) coin.disappearCoin();
        auto& token = table.board().coins[0];
        const Vec2 spot{-1.2f, 0.9f};
        token.show();
        token.place(spot);
        AIHandler handler(table.match());
        handler.Init(0, AITier::EASY);
        auto search = [&] {
            table.scene->run("search", handler.Process(0));
            table.step(0.5);
            return handler.hit;
        };

        auto first = search();
        ASSERT_TRUE(first);
        table.scene->run("follow", handler.excludeHit(0, c.astray));
        if (c.tokenMoved) token.place({0, 0});
        table.step(0.5);
        table.scene->stop("follow");
        token.place(spot); // returns the token, as after a foul
        auto second = search();
        EXPECT_EQ(second && second->isSameShot(*first), c.isTriedAgain);
    }
}
