#include "store/looks/UsedAssets.h"

#include "platform/App.h"
#include "records/GameTypes.h"
#include "store/SomeAssets.h"
#include "store/looks/EquippedItems.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

using namespace SomeAssets;

/// An item of a later version of the app. This version has no images for it.
constexpr int UnknownItem = 900;

/// The letters of the seats in a match's record. Two players have the first two, and four players all.
constexpr auto FirstSeat = "i", SecondSeat = "j", ThirdSeat = "k", FourthSeat = "l";

struct UsedAssetsTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};

    static PlayerStatus matchOfTwo(const char* ownSeat, GameModeEnum variant, const EquippedItems& opponent) {
        return {.seatCount = 2,
                .ownSeat = ownSeat,
                .variant = int(variant),
                .opponentOrPartner = UserInPs{.name = "Ravi", .equippedAssets = opponent}};
    }
};

// Both colours must look different. If both players use the same set of tokens, the opponent's tokens have a
// default appearance.
TEST_F(UsedAssetsTest, EachColourHasTheTokensOfItsPlayer) {
    using enum GameModeEnum;
    constexpr auto BlackSeat = FirstSeat, WhiteSeat = SecondSeat;
    constexpr int None = 0, Black = DefaultBlackTokens, White = DefaultWhiteTokens;
    const struct {
        const char* ownSeat;
        GameModeEnum variant;
        struct {
            int own, opponent;
        } equipped;
        struct {
            int black, white;
        } shown;
    } cases[] = {
        {BlackSeat, BW, {.own = Azure, .opponent = Viola}, {.black = Azure, .white = Viola}},
        {WhiteSeat, BW, {.own = Azure, .opponent = Viola}, {.black = Viola, .white = Azure}},
        {BlackSeat, DISCPOOL, {.own = None, .opponent = Viola}, {.black = None, .white = Viola}},
        // Both players use the same set.
        {BlackSeat, BW, {.own = Azure, .opponent = Azure}, {.black = Azure, .white = White}},
        {WhiteSeat, BW, {.own = Azure, .opponent = Azure}, {.black = Black, .white = Azure}},
        {BlackSeat, BW, {.own = White, .opponent = White}, {.black = White, .white = Black}},
        {WhiteSeat, BW, {.own = White, .opponent = White}, {.black = Black, .white = White}},
        // A player without a set gets the default set that the other player doesn't use.
        {BlackSeat, BW, {.own = White, .opponent = None}, {.black = White, .white = Black}},
        {BlackSeat, BW, {.own = None, .opponent = None}, {.black = None, .white = None}},
        // In freestyle, the players have no colours. The default black tokens stay black.
        {BlackSeat, FREESTYLE, {.own = Black, .opponent = Azure}, {.black = Black, .white = Azure}},
        {WhiteSeat, FREESTYLE, {.own = Azure, .opponent = Viola}, {.black = Viola, .white = Azure}},
        // A striker isn't a set of tokens.
        {BlackSeat, BW, {.own = Vega, .opponent = Viola}, {.black = None, .white = Viola}},
    };
    for (auto& c : cases) {
        EquippedItems own{.tokens = c.equipped.own}, opponent{.tokens = c.equipped.opponent};
        auto used = SetAsset_Ingame(own, matchOfTwo(c.ownSeat, c.variant, opponent));
        SCOPED_TRACE(testing::Message() << c.ownSeat << " " << int(c.variant) << " " << c.equipped.own << " "
                                        << c.equipped.opponent);
        EXPECT_EQ(used.BlackToken, c.shown.black);
        EXPECT_EQ(used.WhiteToken, c.shown.white);
    }
}

// The player is at the fourth seat, and so plays white. The black tokens have the look that the opponent at
// the third seat uses.
TEST_F(UsedAssetsTest, WithFourPlayersEachHasTheirStriker) {
    const EquippedItems own{.striker = Vega, .board = Teal, .tokens = Azure};
    PlayerStatus match{.seatCount = 4, .ownSeat = FourthSeat};
    match.otherPlayers[FirstSeat] = {.equippedAssets = EquippedItems{.striker = Maze, .tokens = Blaine}};
    match.otherPlayers[SecondSeat] = {.equippedAssets =
                                          EquippedItems{.striker = Doughnut, .tokens = Tricolor}};

    // The app hasn't received the items of the player at the third seat yet, and shows the own striker there.
    auto used = SetAsset_Ingame(own, match);
    EXPECT_THAT(used.striker, ElementsAre(Maze, Doughnut, Vega, Vega));
    EXPECT_EQ(used.Theme, Teal);
    EXPECT_EQ(used.WhiteToken, Azure);
    EXPECT_EQ(used.QueenToken, Azure);
    EXPECT_EQ(used.BlackToken, 0) << "the default appearance";

    match.otherPlayers[ThirdSeat] = {.equippedAssets = EquippedItems{.tokens = Soccer}};
    EXPECT_EQ(SetAsset_Ingame(own, match).BlackToken, Soccer);
}

// A match can be played on the board of any of its players. Each player chooses one from this list.
TEST_F(UsedAssetsTest, OwnBoardIsTheFirstChoice) {
    auto boardsOf = [](const std::vector<UserTheme>& choices) {
        std::vector<int> boards;
        for (auto& choice : choices) boards.push_back(choice.theme);
        return boards;
    };
    const UserInPs own{.name = "Me", .equippedAssets = EquippedItems{.board = Teal}};
    auto opponentWith = [](const EquippedItems& items) {
        return matchOfTwo(SecondSeat, GameModeEnum::BW, items);
    };
    auto choices = allUsersThemes(own, opponentWith({.board = UnknownItem}));
    EXPECT_THAT(boardsOf(choices), ElementsAre(Teal, UnknownItem));
    EXPECT_EQ(choices[1].player.name, "Ravi");
    EXPECT_THAT(boardsOf(allUsersThemes(own, opponentWith({.striker = Maze}))), ElementsAre(Teal))
        << "the opponent uses no board";

    // With four players, unknown boards aren't listed.
    PlayerStatus matchOfFour{.seatCount = 4, .ownSeat = SecondSeat};
    matchOfFour.otherPlayers = {{FirstSeat, {.equippedAssets = EquippedItems{.board = Aina}}},
                                {SecondSeat, own},
                                {ThirdSeat, {.equippedAssets = EquippedItems{.board = UnknownItem}}},
                                {FourthSeat, {.equippedAssets = EquippedItems{.board = DefaultBoard}}}};
    EXPECT_THAT(boardsOf(allUsersThemes(own, matchOfFour)), ElementsAre(Teal, Aina, DefaultBoard));
}

} // namespace
