#include "store/looks/UsedAssets.h"

#include "platform/App.h"
#include "records/GameTypes.h"

#include <gtest/gtest.h>

namespace {

struct UsedAssetsTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};

    static PlayerStatus duel(const char* seat, GameModeEnum variant, const TextMap<int>& opponent) {
        return {.seatCount = 2,
                .ownSeat = seat,
                .variant = int(variant),
                .opponentOrPartner = UserInPs{.name = "Ravi", .equippedAssets = opponent}};
    }
};

TEST_F(UsedAssetsTest, EachColourHasTheTokensOfItsPlayer) {
    using enum GameModeEnum;
    constexpr int None = 0, Azure = 25, Viola = 26;
    struct Case {
        const char* seat;
        GameModeEnum variant;
        int own, other, black, white;
    };
    for (auto [seat, variant, own, other, black, white] : {
             Case{"i", BW, Azure, Viola, Azure, Viola},
             {"j", BW, Azure, Viola, Viola, Azure},
             {"i", DISCPOOL, None, Viola, None, Viola},
             // If both players use the same set of tokens, the opponent's tokens have the default appearance.
             {"i", BW, Azure, Azure, Azure, 75},
             {"j", BW, Azure, Azure, 76, Azure},
             {"i", BW, 75, 75, 75, 76},
             {"j", BW, 75, 75, 76, 75},
             {"i", BW, 75, None, 75, 76},
             {"i", BW, None, None, None, None},
             {"i", FREESTYLE, 76, Azure, 76, Azure},
             {"j", FREESTYLE, Azure, Viola, Viola, Azure},
             {"i", BW, 12, Viola, None, Viola}, // 12 is a striker, not a set of tokens
         }) {
        TextMap<int> worn, others;
        if (own) worn["a2"] = own;
        if (other) others["a2"] = other;
        auto used = SetAsset_Ingame(worn, duel(seat, variant, others));
        EXPECT_EQ(std::pair(used.BlackToken, used.WhiteToken), std::pair(black, white))
            << seat << " " << int(variant) << " " << own << " " << other;
    }
}

TEST_F(UsedAssetsTest, WithFourPlayersEachHasTheirStriker) {
    PlayerStatus match{.seatCount = 4, .ownSeat = "l"};
    match.otherPlayers["i"] = {.equippedAssets = {{"a0", 2}, {"a2", 28}}};
    match.otherPlayers["j"] = {.equippedAssets = {{"a0", 3}, {"a2", 29}}};
    // The app hasn't received the third player's items yet.
    auto used = SetAsset_Ingame({{"a0", 12}, {"a1", 13}, {"a2", 25}}, match);
    EXPECT_EQ(used.striker, (std::array{2, 3, 12, 12}));
    EXPECT_EQ(std::tuple(used.Theme, used.WhiteToken, used.BlackToken, used.QueenToken),
              std::tuple(13, 25, 0, 25));

    match.otherPlayers["k"] = {.equippedAssets = {{"a2", 31}}};
    EXPECT_EQ(SetAsset_Ingame({{"a2", 25}}, match).BlackToken, 31);
}

TEST_F(UsedAssetsTest, OwnBoardIsTheFirstChoice) {
    auto ids = [](auto& themes) {
        std::vector<int> all;
        for (auto& each : themes) all.push_back(each.theme);
        return all;
    };
    constexpr int FromTheFuture = 900;
    UserInPs own{.name = "Me", .equippedAssets = {{"a1", 13}}};
    auto two = allUsersThemes(own, duel("j", GameModeEnum::BW, {{"a1", FromTheFuture}}));
    EXPECT_EQ(ids(two), (std::vector{13, FromTheFuture}));
    EXPECT_EQ(two[1].player.name, "Ravi");
    EXPECT_EQ(allUsersThemes(own, duel("j", GameModeEnum::BW, {{"a0", 2}})).size(), 1u);

    PlayerStatus four{.seatCount = 4, .ownSeat = "j"};
    four.otherPlayers = {{"i", {.equippedAssets = {{"a1", 14}}}},
                         {"j", own},
                         {"k", {.equippedAssets = {{"a1", FromTheFuture}}}},
                         {"l", {.equippedAssets = {{"a1", 74}}}}};
    auto all = allUsersThemes(own, four);
    EXPECT_EQ(ids(all), (std::vector{13, 14, 74}));
}

} // namespace
