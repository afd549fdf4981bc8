#include "match/PlayedMatch.h"
#include "match/board/BoardPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Cosmetics.h"

#include <gtest/gtest.h>

namespace {

struct Wardrobe : Object, Cosmetics {
    Wardrobe() { provide<Cosmetics>(*this); }
    std::string blackToken() const override { return black; }
    std::string whiteToken() const override { return ""; }
    std::string queenToken() const override { return black; }
    std::string board() const override { return woods; }
    std::string striker(int seat) const override { return seat == 2 ? "onyx" : ""; }
    std::string avatar(const std::string&) const override { return ""; }
    std::string frame(int) const override { return ""; }

    std::string black, woods;
};

TEST(LooksTest, MayComeAfterTheMatchHasOpened) {
    PlayedMatch table(GameModeEnum::BW, 60, 1, GameTypeEnum::MULTIPLAYER, 0);
    auto& board = table.board();
    auto& wardrobe = table.game.make<Wardrobe>();
    table.step(0.1);
    EXPECT_EQ(board.strikers[0]->look.get(), "sapphire");
    EXPECT_EQ(board.strikers[1]->look.get(), "onyx");

    wardrobe.black = "azure";
    wardrobe.onChanged();
    EXPECT_EQ(board.coins[0].look.get(), "azure/black");
    EXPECT_EQ(board.blackToken.get(), "azure/black");
    EXPECT_EQ(board.coins[9].look.get(), "white");
    EXPECT_EQ(board.coins[18].look.get(), "azure/queen");

    for (auto [woods, seen] :
         {std::pair{"walnut", "walnut"}, {"granite", ""}, {"marble", "marble"}, {"", ""}}) {
        wardrobe.woods = woods;
        wardrobe.onChanged();
        EXPECT_EQ(board.look.get(), seen) << woods;
    }
}

TEST(LooksTest, AStrikerChosenForTheMatchStays) {
    PlayedMatch table;
    Prefs::AssetsInUse = R"({"STRIKER":13})";
    table.game.scenes().load("Game_Local");
    table.step(0.5);
    table.game.make<Wardrobe>();
    table.step(0.1);
    auto& board = dynamic_cast<MatchScene&>(*table.game.scenes().root()->children()[0]).board;
    EXPECT_EQ(board.strikers[1]->look.get(), "peacock");
}

TEST(LooksTest, OnlyAnOnlineMatchIsPlayedInACity) {
    PlayedMatch table;
    struct Case {
        GameTypeEnum type;
        int bet, city;
    };
    for (auto [type, bet, city] : {Case{GameTypeEnum::MULTIPLAYER, 7, 1},
                                   {GameTypeEnum::PRIVATE, 11, 4},
                                   {GameTypeEnum::MULTIPLAYER, 1, -1}, // a bet without one
                                   {GameTypeEnum::LOCAL, 7, -1}}) {
        userPrefs().GameType = type;
        Prefs::Selected_BetID = bet;
        table.game.scenes().load("AnyMatch");
        table.step(0.5);
        auto& board = dynamic_cast<MatchScene&>(*table.game.scenes().root()->children()[0]).board;
        EXPECT_EQ(board.city.get(), city) << int(type) << " " << bet;
    }
}

} // namespace
