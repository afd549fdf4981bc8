#include "drive/MatchByHand.h"
#include "match/PlayedMatch.h"
#include "match/board/BoardPrefs.h"
#include "matchui/result/GameOverUIManager.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"

#include <gtest/gtest.h>

namespace {

TEST(LooksTest, BoardWithoutAnImageHasTheDefaultLook) {
    PlayedMatch table;
    auto& board = table.board();
    for (auto [woods, seen] :
         {std::pair{"walnut", "walnut"}, {"granite", ""}, {"marble", "marble"}, {"", ""}}) {
        board.setLook(woods);
        EXPECT_EQ(board.look.get(), seen) << woods;
    }
}

TEST(LooksTest, OfflineMatchesIgnoreTheEquippedStriker) {
    PlayedMatch table;
    Prefs::ActiveAssetStore = true;
    equippedAssets()["a0"] = 12;
    auto striker = [&] {
        table.game.scenes().load("Game_Local");
        table.step(0.5);
        return dynamic_cast<MatchScene&>(*table.game.scenes().root()->children()[0])
            .board.strikers[0]
            ->look.get();
    };
    EXPECT_EQ(striker(), "sapphire") << "the equipped striker is only for online matches";
    Prefs::AssetsInUse = R"({"STRIKER":13})";
    EXPECT_EQ(striker(), "peacock");
}

TEST(LooksTest, ReplayedMatchHasTheDefaultLooks) {
    PlayedMatch table;
    auto play = [&](bool again) {
        if (!again) table.game.scenes().load("Game_Local");
        for (auto* screen : table.game.screens()) {
            auto* result = dynamic_cast<GameOverUIManager*>(screen);
            if (again && result) result->ReplayBtn.press();
        }
        table.step(0.5);
        table.scene = dynamic_cast<MatchScene*>(table.game.scenes().root()->children()[0]);
        table.match().endMatch();
        table.step(8);
    };
    Prefs::AssetsInUse = R"({"BOARD":2,"STRIKER":13,"TOKENS":10})";
    play(false);
    EXPECT_EQ(table.board().strikers[0]->look.get(), "peacock");
    EXPECT_EQ(table.board().look.get(), "walnut");
    EXPECT_EQ(table.board().blackToken.get(), "marble/black");
    play(true);
    EXPECT_EQ(table.board().look.get(), "");
    EXPECT_EQ(table.board().blackToken.get(), "black");
    EXPECT_EQ(table.board().strikers[0]->look.get(), "sapphire");
}

TEST(LooksTest, OnlyOnlineMatchesHaveACity) {
    PlayedMatch table;
    struct Case {
        GameTypeEnum type;
        int bet, city;
    };
    for (auto [type, bet, city] : {Case{GameTypeEnum::MULTIPLAYER, 7, 1},
                                   {GameTypeEnum::PRIVATE, 11, 4},
                                   {GameTypeEnum::MULTIPLAYER, 1, -1}, // a bet without a city
                                   {GameTypeEnum::LOCAL, 7, -1}}) {
        matchByHand().GameType = type;
        matchByHand().Selected_BetID = bet;
        table.game.scenes().load("AnyMatch");
        table.step(0.5);
        auto& board = dynamic_cast<MatchScene&>(*table.game.scenes().root()->children()[0]).board;
        EXPECT_EQ(board.city.get(), city) << int(type) << " " << bet;
        EXPECT_EQ(board.boardWaterMark, type == GameTypeEnum::MULTIPLAYER) << int(type);
    }
}

} // namespace
