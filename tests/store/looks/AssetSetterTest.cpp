#include "store/looks/AssetSetter.h"

#include "Game.h"
#include "OpenScreen.h"
#include "backend/hub/StatsSync.h"
#include "drive/MatchByHand.h"
#include "online/hud/OnlineTable.h"
#include "online/hud/ThemePopup.h"
#include "shared/Portrait.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"
#include "store/SomeAssets.h"
#include "store/looks/EquippedItems.h"

#include <gtest/gtest.h>

namespace {

using namespace SomeAssets;

/// Fixture with a complete app. In a match, the player has the seat 0, and the opponent the seat 2.
struct AssetSetterTest : testing::Test {
    static constexpr bool HasFourSeats = true;
    App game{{.assets = "assets"}};
    App::Enter in{game};

    AssetSetterTest() {
        installGame(game);
        startGame(game, "ExitScene");
        step();
        Prefs::ActiveAssetStore = true;
    }
    void step(double seconds = 0.1) {
        for (int frames = int(seconds * 60); frames > 0; --frames) game.tick(1 / 60., 0);
    }
    /// Opens an online match in which the players use these items.
    void openMatch(const EquippedItems& own, const EquippedItems& opponent) {
        announceMatch(/*ownSeat=*/0, !HasFourSeats);
        equippedAssets() = own;
        auto match = *readRecordText<PlayerStatus>(localStorage().getPsNodeData());
        match.opponentOrPartner->equippedAssets = opponent;
        localStorage().setPsNodeData(recordText(match));
        openOnlineTable();
        step();
    }
    static GameMultiplayerUI& hud() { return dynamic_cast<GameMultiplayerUI&>(*find<MatchHud>()); }

    // The functions below return the name of an item's images. It is empty for the default board.
    static Board& board() { return hud().gameManager.board; }
    static std::string boardImage() { return board().look; }
    static std::string ownStriker(int ownSeat = 0) { return board().strikers[size_t(ownSeat / 2)]->look; }
    static std::string opponentsStriker(int ownSeat = 0) { return ownStriker(2 - ownSeat); }
    static std::string blackTokens() { return board().coins[0].look; }
    static std::string whiteTokens() { return board().coins[9].look; }
};

TEST_F(AssetSetterTest, OnlineMatchShowsTheItemsOfBothPlayers) {
    EquippedItems own{.striker = Vega, .board = Teal, .tokens = Azure, .frame = Dazzle};
    openMatch(own, {.striker = DefaultStriker, .tokens = Viola, .avatar = Luke});
    EXPECT_EQ(boardImage(), "teal");
    EXPECT_EQ(ownStriker(), "vega");
    EXPECT_EQ(opponentsStriker(), "ruby") << "the default striker has a different colour at each seat";
    EXPECT_EQ(blackTokens(), "azure/black");
    EXPECT_EQ(whiteTokens(), "viola/white") << "the opponent plays white";
    EXPECT_EQ(hud().player1UI.frameImage.source.get(), "dazzle");
    EXPECT_EQ(hud().player2UI.avatarImg.source.get(), "avatars/luke.png");

    // The match has ended, but its board is still on the screen. If the player chooses another board design,
    // it must appear there.
    localStorage().setPsNodeData(); // removes the match's record from the device
    own.board = Aina;
    equippedAssets() = own;
    statsSync().onStatsLoaded();
    EXPECT_EQ(boardImage(), "aina");
    EXPECT_EQ(whiteTokens(), "viola/white");

    Prefs::ActiveAssetStore = false; // all items have their default appearance
    statsSync().onStatsLoaded();
    EXPECT_EQ(boardImage(), "");
    EXPECT_EQ(blackTokens(), "black");
}

// The own default striker is always the blue one, so that players recognize it in each match.
TEST_F(AssetSetterTest, OwnDefaultStrikerLooksTheSameAtEachSeat) {
    for (int ownSeat : {0, 2}) {
        announceMatch(ownSeat, !HasFourSeats);
        openOnlineTable();
        step();
        EXPECT_EQ(ownStriker(ownSeat), "sapphire") << ownSeat;
        EXPECT_EQ(opponentsStriker(ownSeat), "ruby") << ownSeat;
    }
}

TEST_F(AssetSetterTest, PlayerCanUseTheOpponentsBoardForOneMatch) {
    openMatch({.board = DefaultBoard}, {.board = DefaultBoard});
    EXPECT_FALSE(hud().themeBtnRef.shown()) << "both players have the same board";

    openMatch({.board = DefaultBoard}, {.board = Teal});
    ASSERT_TRUE(hud().themeBtnRef.press());
    step();
    auto popup = [&]() -> ThemePopup& { return openScreen<ThemePopup>(game); };
    enum { Own, Opponents };
    auto selected = [&] {
        EXPECT_NE(popup().cards[Own].tick, popup().cards[Opponents].tick) << "exactly one is selected";
        return popup().cards[Own].tick ? Own : Opponents;
    };
    EXPECT_EQ(selected(), Own);
    popup().cards[Opponents].button.press();
    EXPECT_EQ(selected(), Opponents);
    popup().closeBtn.press();
    EXPECT_EQ(boardImage(), "") << "the default board";
    hud().themeBtnRef.press();
    EXPECT_EQ(selected(), Own) << "closing the popup changes nothing";

    popup().cards[Opponents].button.press();
    popup().useBtn.press();
    EXPECT_FALSE(popup().shown());
    EXPECT_EQ(boardImage(), "teal");

    openOnlineTable(); // as if the player came back to the match after a restart
    step();
    EXPECT_EQ(boardImage(), "teal");
}

// Offline matches have their own strikers, boards and tokens, so only the avatar and the frame are shown.
TEST_F(AssetSetterTest, OfflineMatchShowsOnlyThePlayersPortrait) {
    matchByHand().GameType = GameTypeEnum::COMPUTER;
    equippedAssets() =
        EquippedItems{.striker = Vega, .board = Teal, .tokens = Azure, .avatar = Luke, .frame = Dazzle};
    game.scenes().load("Game_Local");
    step();
    auto& match = *find<GameManager>();
    EXPECT_EQ(match.players[0].avatar, "avatars/luke.png");
    EXPECT_EQ(match.players[0].frame, "dazzle");

    // The striker, the board and the tokens have their default appearance.
    EXPECT_EQ(match.board.strikers[0]->look.get(), "sapphire");
    EXPECT_EQ(match.board.strikers[1]->look.get(), "ruby");
    EXPECT_EQ(match.board.look.get(), "");
    EXPECT_EQ(match.board.coins[0].look.get(), "black");
}

TEST_F(AssetSetterTest, UnknownItemsDoNotChangeThePortrait) {
    const EquippedItems unknownAvatarAndStriker{.avatar = 900, .frame = Vega};
    auto shown = portraitOf({.avatarId = "5", .equippedAssets = unknownAvatarAndStriker});
    EXPECT_EQ(shown.avatar, portraitOf({.avatarId = "5"}).avatar);
    EXPECT_EQ(shown.frame, "brass") << "the default frame, because a striker isn't a frame";
}

} // namespace
