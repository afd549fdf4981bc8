#include "store/looks/UsedAssets.h"

#include "platform/App.h"
#include "records/GameTypes.h"
#include "store/SomeAssets.h"
#include "store/looks/EquippedItems.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

using namespace SomeAssets;

/// The letters of the seats in a match's record. Two players have the first two.
constexpr auto FirstSeat = "i", SecondSeat = "j", ThirdSeat = "k", FourthSeat = "l";

struct UsedAssetsTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};

    static UserInPs playerWith(const EquippedItems& items) { return {.equippedAssets = items}; }
    static PlayerStatus matchOfTwo(const EquippedItems& opponents, const char* ownSeat = SecondSeat,
                                   GameModeEnum variant = GameModeEnum::BW) {
        return {.seatCount = 2,
                .ownSeat = ownSeat,
                .variant = int(variant),
                .opponentOrPartner = playerWith(opponents)};
    }
};

// Both colours must look different. If both players use the same set of tokens, the opponent's tokens have a
// default appearance.
TEST_F(UsedAssetsTest, EachColourHasTheTokensOfItsPlayer) {
    using enum GameModeEnum;
    constexpr auto BlackSeat = FirstSeat, WhiteSeat = SecondSeat;
    constexpr int None = 0, Black = DefaultBlackTokens, White = DefaultWhiteTokens;
    using Sets = std::pair<int, int>; // for black and for white
    const struct {
        const char* ownSeat;
        GameModeEnum variant;
        Sets equipped, shown;
    } cases[] = {
        {BlackSeat, BW, {Azure, Viola}, {Azure, Viola}},
        {WhiteSeat, BW, {Azure, Viola}, {Azure, Viola}},
        {BlackSeat, DISCPOOL, {None, Viola}, {None, Viola}},
        // Both players use the same set.
        {BlackSeat, BW, {Azure, Azure}, {Azure, White}},
        {WhiteSeat, BW, {Azure, Azure}, {Black, Azure}},
        {BlackSeat, BW, {White, White}, {White, Black}},
        {WhiteSeat, BW, {White, White}, {Black, White}},
        // A player without a set gets the default set that the other player doesn't use.
        {BlackSeat, BW, {White, None}, {White, Black}},
        {BlackSeat, BW, {None, None}, {None, None}},
        // In freestyle, the own set is on the white tokens. But the default black tokens stay black.
        {WhiteSeat, FREESTYLE, {Azure, Viola}, {Azure, Viola}},
        {BlackSeat, FREESTYLE, {Azure, Viola}, {Viola, Azure}},
        {BlackSeat, FREESTYLE, {Black, Azure}, {Black, Azure}},
        // A striker isn't a set of tokens.
        {BlackSeat, BW, {Vega, Viola}, {None, Viola}},
    };
    for (auto& c : cases) {
        auto [own, opponents] = c.equipped;
        if (c.ownSeat == WhiteSeat) std::swap(own, opponents);
        auto match = matchOfTwo({.tokens = opponents}, c.ownSeat, c.variant);
        auto used = SetAsset_Ingame(EquippedItems{.tokens = own}, match);
        EXPECT_EQ(Sets(used.BlackToken, used.WhiteToken), c.shown) << "case " << &c - cases;
    }
}

// The player is at the fourth seat, and so plays white. The black tokens have the look that the opponent at
// the third seat uses.
TEST_F(UsedAssetsTest, WithFourPlayersEachHasTheirStriker) {
    const EquippedItems own{.striker = Vega, .board = Teal, .tokens = Azure};
    PlayerStatus match{.seatCount = 4, .ownSeat = FourthSeat};
    match.otherPlayers[FirstSeat] = playerWith({.striker = Maze, .tokens = Blaine});
    match.otherPlayers[SecondSeat] = playerWith({.striker = Doughnut, .tokens = Tricolor});

    // The app hasn't received the items of the player at the third seat yet, and shows the own striker there.
    auto used = SetAsset_Ingame(own, match);
    EXPECT_THAT(used.striker, ElementsAre(Maze, Doughnut, Vega, Vega));
    EXPECT_EQ(used.Theme, Teal);
    EXPECT_EQ(used.WhiteToken, Azure);
    EXPECT_EQ(used.QueenToken, Azure);
    EXPECT_EQ(used.BlackToken, 0) << "the default appearance";

    match.otherPlayers[ThirdSeat] = playerWith({.tokens = Soccer});
    EXPECT_EQ(SetAsset_Ingame(own, match).BlackToken, Soccer);
}

// A match can be played on the board of any of its players. Each player chooses one from this list.
TEST_F(UsedAssetsTest, OwnBoardIsTheFirstChoice) {
    auto boardsOf = [](const std::vector<UserTheme>& choices) {
        std::vector<int> boards;
        for (auto& choice : choices) boards.push_back(choice.theme);
        return boards;
    };
    constexpr int UnknownItem = 900; // of a later version, so this version has no images for it
    const auto own = playerWith({.board = Teal});
    auto match = matchOfTwo({.board = UnknownItem});
    match.opponentOrPartner->name = "Ravi";
    auto choices = allUsersThemes(own, match);
    EXPECT_THAT(boardsOf(choices), ElementsAre(Teal, UnknownItem));
    EXPECT_EQ(choices[1].player.name, "Ravi");
    EXPECT_THAT(boardsOf(allUsersThemes(own, matchOfTwo({.striker = Maze}))), ElementsAre(Teal))
        << "the opponent uses no board";

    // With four players, unknown boards aren't listed.
    PlayerStatus matchOfFour{.seatCount = 4, .ownSeat = SecondSeat};
    matchOfFour.otherPlayers = {{FirstSeat, playerWith({.board = Aina})},
                                {SecondSeat, own},
                                {ThirdSeat, playerWith({.board = UnknownItem})},
                                {FourthSeat, playerWith({.board = DefaultBoard})}};
    EXPECT_THAT(boardsOf(allUsersThemes(own, matchOfFour)), ElementsAre(Teal, Aina, DefaultBoard));
}

} // namespace
