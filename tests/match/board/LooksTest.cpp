#include "match/PlayedMatch.h"
#include "match/board/BoardPrefs.h"
#include "shared/services/Cosmetics.h"

#include <gtest/gtest.h>

namespace {

struct Wardrobe : Object, Cosmetics {
    Wardrobe() { provide<Cosmetics>(*this); }
    std::string blackToken() const override { return black; }
    std::string whiteToken() const override { return ""; }
    std::string board() const override { return woods; }
    std::string striker(int seat) const override { return seat == 2 ? "onyx" : ""; }
    std::string avatar(const std::string&) const override { return ""; }
    std::string frame(int) const override { return ""; }

    std::string black, woods;
};

TEST(LooksTest, MayComeAfterTheMatchHasOpened) {
    PlayedMatch table;
    auto& board = table.board();
    auto& wardrobe = table.game.make<Wardrobe>();
    table.step(0.1);
    EXPECT_EQ(board.strikers[0]->look.get(), "sapphire");
    EXPECT_EQ(board.strikers[1]->look.get(), "onyx");

    wardrobe.black = "queen";
    wardrobe.onChanged();
    EXPECT_EQ(board.coins[0].look.get(), "queen");
    EXPECT_EQ(board.coins[9].look.get(), "white");

    for (auto [woods, seen] :
         {std::pair{"walnut", "walnut"}, {"marble", ""}, {"walnut", "walnut"}, {"", ""}}) {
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

} // namespace
