#include "OpenScreen.h"
#include "drive/MatchByHand.h"
#include "match/PlayedMatch.h"
#include "match/board/BoardPrefs.h"
#include "matchui/result/GameOverUIManager.h"
#include "records/AssetConfig.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"

#include <gtest/gtest.h>

namespace {

/// Opens a new match, and returns its board.
Board& openMatch(PlayedMatch& table, const char* scene = "Game_Local") {
    table.game.scenes().load(scene);
    table.step(0.5);
    table.useOpenMatch();
    return table.board();
}

TEST(LooksTest, BoardWithoutAnImageHasTheDefaultLook) {
    constexpr const char* Default = "";
    PlayedMatch table;
    auto& board = table.board();
    for (auto [chosen, shown] : {std::pair{"walnut", "walnut"},
                                 {"granite", Default}, // there is no such image
                                 {"marble", "marble"},
                                 {Default, Default}}) {
        board.setLook(chosen);
        EXPECT_EQ(board.look.get(), shown) << chosen;
    }
}

TEST(LooksTest, OfflineMatchesIgnoreTheEquippedStriker) {
    constexpr int StrikerForOnlineMatches = 12;
    PlayedMatch table;
    Prefs::ActiveAssetStore = true;
    equippedAssets()[equippedKey(AssetType::STRIKER)] = StrikerForOnlineMatches;
    EXPECT_EQ(openMatch(table).strikers[0]->look.get(), "sapphire")
        << "the default, because the equipped striker is only for online matches";
    Prefs::AssetsInUse = R"({"STRIKER":13})"; // chosen for one offline match: "peacock" has the id 13
    EXPECT_EQ(openMatch(table).strikers[0]->look.get(), "peacock");
}

// The player chooses looks for one match only. So they are gone when the player presses "replay" after it.
TEST(LooksTest, ReplayedMatchHasTheDefaultLooks) {
    PlayedMatch table;
    auto endMatch = [&] {
        table.match().endMatch();
        table.step(8); // until the result is shown
    };
    Prefs::AssetsInUse = R"({"BOARD":2,"STRIKER":13,"TOKENS":10})"; // ids of "walnut", "peacock" and "marble"
    openMatch(table);
    endMatch();
    EXPECT_EQ(table.board().strikers[0]->look.get(), "peacock");
    EXPECT_EQ(table.board().look.get(), "walnut");
    EXPECT_EQ(table.board().blackToken.get(), "marble/black");

    openScreen<GameOverUIManager>(table.game).ReplayBtn.press();
    table.step(0.5);
    table.useOpenMatch();
    endMatch();
    EXPECT_EQ(table.board().look.get(), "");
    EXPECT_EQ(table.board().blackToken.get(), "black");
    EXPECT_EQ(table.board().strikers[0]->look.get(), "sapphire");
}

// In online matches, players choose a city, and each city has its own bet. The board shows the city.
TEST(LooksTest, OnlyOnlineMatchesHaveACity) {
    constexpr int BetInSingapore = 7, BetInUsa = 11; // ids in the default configuration
    constexpr int Singapore = 1, Usa = 4, None = -1;
    struct {
        GameTypeEnum type;
        int bet, city;
    } cases[] = {
        {.type = GameTypeEnum::MULTIPLAYER, .bet = BetInSingapore, .city = Singapore},
        {.type = GameTypeEnum::PRIVATE, .bet = BetInUsa, .city = Usa},
        {.type = GameTypeEnum::MULTIPLAYER, .bet = 1, .city = None}, // this bet has no city
        {.type = GameTypeEnum::LOCAL, .bet = BetInSingapore, .city = None},
    };
    PlayedMatch table;
    for (auto& c : cases) {
        SCOPED_TRACE(testing::Message() << nameOf(c.type) << ", bet " << c.bet);
        matchByHand().GameType = c.type;
        matchByHand().Selected_BetID = c.bet;
        auto& board = openMatch(table, "AnyMatch");
        EXPECT_EQ(board.city.get(), c.city);
        EXPECT_EQ(board.boardWaterMark, c.type == GameTypeEnum::MULTIPLAYER)
            << "the city's emblem is only for matches against strangers";
    }
}

} // namespace
