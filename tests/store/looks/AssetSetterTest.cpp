#include "store/looks/AssetSetter.h"

#include "Game.h"
#include "backend/hub/StatsSync.h"
#include "drive/MatchByHand.h"
#include "online/hud/OnlineTable.h"
#include "online/hud/ThemePopup.h"
#include "shared/Portrait.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"

#include <gtest/gtest.h>

namespace {

struct AssetSetterTest : testing::Test {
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
    static void sitDown(const TextMap<int>& own, const TextMap<int>& opponent) {
        announceMatch(0, false);
        equippedAssets() = own;
        auto match = *readRecordText<PlayerStatus>(localStorage().getPsNodeData());
        match.opponentOrPartner->equippedAssets = opponent;
        localStorage().setPsNodeData(recordText(match));
        openOnlineTable();
    }
    static GameMultiplayerUI& hud() { return dynamic_cast<GameMultiplayerUI&>(*find<MatchHud>()); }
    static Board& board() { return hud().gameManager.board; }
};

TEST_F(AssetSetterTest, OnlineMatchShowsTheAssetsOfBothPlayers) {
    sitDown({{"a0", 12}, {"a1", 13}, {"a2", 25}, {"a4", 47}}, {{"a0", 73}, {"a2", 26}, {"a3", 49}});
    step();
    EXPECT_EQ(board().look.get(), "teal");
    EXPECT_EQ(board().strikers[0]->look.get(), "vega");
    EXPECT_EQ(board().strikers[1]->look.get(), "ruby")
        << "the default striker has a different colour at each seat";
    EXPECT_EQ(board().coins[0].look.get(), "azure/black");
    EXPECT_EQ(board().coins[9].look.get(), "viola/white");
    EXPECT_EQ(hud().player1UI.frameImage.source.get(), "dazzle");
    EXPECT_EQ(hud().player2UI.avatarImg.source.get(), "avatars/luke.png");

    // The match has ended, but its board is still on the screen. If the player chooses another board design,
    // it must appear there.
    localStorage().setPsNodeData();
    equippedAssets()["a1"] = 14;
    statsSync().onStatsLoaded();
    EXPECT_EQ(board().look.get(), "aina");
    EXPECT_EQ(board().coins[9].look.get(), "viola/white");

    Prefs::ActiveAssetStore = false;
    statsSync().onStatsLoaded();
    EXPECT_EQ(board().look.get() + board().coins[0].look.get(), "black");
}

TEST_F(AssetSetterTest, OwnDefaultStrikerLooksTheSameAtEachSeat) {
    for (int seat : {0, 2}) {
        announceMatch(seat, false);
        openOnlineTable();
        step();
        EXPECT_EQ(board().strikers[size_t(seat / 2)]->look.get(), "sapphire") << seat;
        EXPECT_EQ(board().strikers[size_t(1 - seat / 2)]->look.get(), "ruby") << seat;
    }
}

TEST_F(AssetSetterTest, PlayerCanUseTheOpponentsBoardForOneMatch) {
    sitDown({{"a1", 74}}, {{"a1", 74}});
    step();
    EXPECT_FALSE(hud().themeBtnRef.shown());

    sitDown({{"a1", 74}}, {{"a1", 13}});
    step();
    ASSERT_TRUE(hud().themeBtnRef.press());
    step();
    auto popup = [&]() -> ThemePopup& {
        for (auto* screen : game.screens())
            if (auto* found = dynamic_cast<ThemePopup*>(screen)) return *found;
        throw std::runtime_error("no popup");
    };
    auto ticked = [&] { return std::pair(popup().cards[0].tick.get(), popup().cards[1].tick.get()); };
    EXPECT_EQ(ticked(), std::pair(true, false));
    popup().cards[1].button.press();
    EXPECT_EQ(ticked(), std::pair(false, true));
    popup().closeBtn.press();
    EXPECT_EQ(board().look.get(), "");
    hud().themeBtnRef.press();
    EXPECT_EQ(ticked(), std::pair(true, false)) << "closing the popup changes nothing";
    popup().cards[1].button.press();
    popup().useBtn.press();
    EXPECT_FALSE(popup().shown());
    EXPECT_EQ(board().look.get(), "teal");

    openOnlineTable(); // rejoined after a restart
    step();
    EXPECT_EQ(board().look.get(), "teal");
}

TEST_F(AssetSetterTest, OfflineMatchShowsOnlyThePlayersPortrait) {
    matchByHand().GameType = GameTypeEnum::COMPUTER;
    equippedAssets() = {{"a0", 12}, {"a1", 13}, {"a2", 25}, {"a3", 49}, {"a4", 47}};
    game.scenes().load("Game_Local");
    step();
    auto& match = *find<GameManager>();
    EXPECT_EQ(match.board.strikers[0]->look.get() + " " + match.board.strikers[1]->look.get(),
              "sapphire ruby");
    EXPECT_EQ(match.board.look.get() + match.board.coins[0].look.get(), "black");
    EXPECT_EQ(match.players[0].avatar + " " + match.players[0].frame, "avatars/luke.png dazzle");
}

TEST_F(AssetSetterTest, UnknownAssetsDoNotChangeThePortrait) {
    auto shown = portraitOf({.avatarId = "5", .equippedAssets = {{"a3", 900}, {"a4", 12}}});
    EXPECT_EQ(shown.avatar, portraitOf({.avatarId = "5"}).avatar);
    EXPECT_EQ(shown.frame, "brass");
}

} // namespace
