#include "FakeAudio.h"
#include "home/HomeWorld.h"
#include "records/MultiplayerStats_Node.h"
#include "rewards/chests/ChestPrefs.h"
#include "rewards/chests/ChestRewardUI.h"
#include "server/numbers/RewardsData.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"
#include "store/assets/AssetsManager.h"

#include <gmock/gmock.h>

namespace {

using Place = ChestCard::Place;

struct ChestRewardTest : HomeWorld {
    static constexpr int Asset = 6, Pieces = 3;
    const std::string own = "system/chests/" + game.uid();

    ChestRewardTest() {
        Prefs::ActiveAssetStore = true;
        assetsManager().GetAssetStoreData();
        put(ChestSlotConfig::Ready);
        wait(1);
    }
    void put(ChestSlotConfig::Status status) {
        auto chest = data->rewards->chests.find("e")->config;
        chest.chestType = "e";
        chest.number = 7;
        chest.status = status;
        chest.rewards.coins = {900, 900};
        chest.rewards.gems = {2, 2};
        chest.rewards.pieces[std::to_string(Asset)] = {Pieces, Pieces};
        setServerValue(own + "/chests/0", recordJson(chest));
        chestSlots().GetSlotsData();
        wait(0.5);
    }
    ChestRewardUI& openChest() {
        return app().make<ChestRewardUI>(
            ChestSlots::pendingChest().value_or(ChestSlots::PendingChest{0, 7, "e"}));
    }
    /// Taps until the chest's screen closes. Returns how many taps had an effect.
    int tapAll(double pause) {
        int taps = 0;
        while (auto* screen = findScreen<ChestRewardUI>()) {
            if (screen->ChestOpenButton.press()) ++taps;
            pause > 0 ? wait(pause) : frame();
        }
        return taps;
    }
    static int64_t coins() { return onlineStats().totalCoins; }
    static int64_t gems() { return onlineStats().totalGems; }
};

TEST_F(ChestRewardTest, DealsAssetsThenCoinsThenGems) {
    auto coinsBefore = coins(), gemsBefore = gems();
    int piecesBefore = assetsManager().GetAssetByID(Asset)->ownedPieces;
    auto& screen = openChest();
    auto shownBefore = screen.coins.text();
    wait(2); // the chest opens by itself
    ASSERT_EQ(screen.cards.size(), 3u);
    EXPECT_EQ(coins(), coinsBefore + 900) << "credited before the first card";
    EXPECT_EQ(gems(), gemsBefore + 2);
    EXPECT_EQ(assetsManager().GetAssetByID(Asset)->ownedPieces, piecesBefore + Pieces);
    EXPECT_FALSE(chestSlots().chestIn(0));

    for (auto* text : {"+3", "+900", "+2"}) {
        int at = 2 - screen.remainingAssets;
        EXPECT_EQ(screen.cards[size_t(at)].assetPieces.text(), text);
        EXPECT_EQ(screen.cards[size_t(at)].place.get(), Place::Dealt);
        EXPECT_EQ(screen.coins.text() == shownBefore, at < 2) << "the counter changes when the coins arrive";
        EXPECT_TRUE(ChestSlots::pendingChest()) << "the chest stays in hand until all cards were shown";
        EXPECT_FALSE(screen.ChestOpenButton.press()) << "a card can't be skipped early";
        wait(2);
        EXPECT_EQ(screen.cards[size_t(at)].place.get(), Place::Taken);
        if (at == 2) break;
        EXPECT_EQ(screen.tapToGetAssetCallout.shown(), at == 0) << "the hint appears only for the first card";
        screen.ChestOpenButton.press();
        wait(0.5);
    }
    EXPECT_EQ(screen.stage.get(), ChestRewardUI::Stage::Collected) << "the last card ends the show";
    EXPECT_FALSE(ChestSlots::pendingChest());
    wait(5.5);
    EXPECT_FALSE(findScreen<ChestRewardUI>());
}

TEST_F(ChestRewardTest, AnySpeedOfTapsPaysTheChestOnce) {
    for (double pause : {0.0, 0.1, 0.45, 1.3}) {
        SCOPED_TRACE(pause);
        auto before = coins();
        put(ChestSlotConfig::Ready);
        openChest();
        EXPECT_GE(tapAll(pause), 3) << "a tap shows one card at most";
        EXPECT_EQ(coins(), before + 900);
        EXPECT_FALSE(ChestSlots::pendingChest());
    }
}

TEST_F(ChestRewardTest, BackKeyShowsAllCardsThenCloses) {
    auto& screen = openChest();
    wait(2);
    app().back();
    EXPECT_EQ(screen.stage.get(), ChestRewardUI::Stage::Collected);
    for (auto& card : screen.cards) EXPECT_EQ(card.place.get(), Place::Taken);
    EXPECT_FALSE(ChestSlots::pendingChest());
    wait(0.5);
    back();
    EXPECT_FALSE(findScreen<ChestRewardUI>());
}

TEST_F(ChestRewardTest, FailedClaimKeepsTheChestInItsSlot) {
    put(ChestSlotConfig::Locked);
    openChest();
    wait(2);
    EXPECT_FALSE(findScreen<ChestRewardUI>());
    EXPECT_FALSE(ChestSlots::pendingChest());
    EXPECT_TRUE(chestSlots().chestIn(0));

    put(ChestSlotConfig::Ready);
    openChest();
    waitWithoutServer(12);
    EXPECT_FALSE(findScreen<ChestRewardUI>());
    EXPECT_TRUE(chestSlots().chestIn(0));
    EXPECT_TRUE(ChestSlots::pendingChest()) << "the server may have opened the chest";
}

TEST_F(ChestRewardTest, CardShowsWhenAnAssetIsComplete) {
    auto& catalogue = *assetsManager().GetAssetByID(Asset);
    struct Case {
        int owned, gained, status;
        const char* standing;
    };
    for (auto [owned, gained, status, standing] : std::initializer_list<Case>{
             {10, 3, AssetConfig::Locked, "chest_pieces_missing"},
             {catalogue.pieces, 3, AssetConfig::ForSale, "chest_asset_complete"},
             {catalogue.pieces + 5, 3, AssetConfig::ForSale, ""}, // already complete before
             {10, 3, AssetConfig::Bought, ""}}) {
        SCOPED_TRACE(owned);
        assetsManager().UpdateUserAssets(Asset, owned - catalogue.ownedPieces, status);
        auto& screen = app().make<ChestRewardUI>("e");
        screen.setContents(OpenedChest{.assets = {{std::to_string(Asset), {gained, status}}}});
        auto& card = screen.cards[0];
        EXPECT_EQ(card.standing.shown() ? card.standing.term() : "", standing);
        EXPECT_EQ(card.complete, std::string(standing) == "chest_asset_complete");
        screen.destroy();
    }
}

TEST_F(ChestRewardTest, IdleSoundStopsWhenTheChestOpensOrCloses) {
    auto& heard = app().make<FakeAudio>().heard;
    const std::vector<std::string> end{"stop effects", "stop layers"};
    for (auto& [type, name] : std::map<std::string, std::string>{
             {"p", "pro"}, {"e", "elite"}, {"m", "master"}, {"gm", "grand-master"}}) {
        for (bool opens : {true, false}) {
            heard.clear();
            auto& screen = app().make<ChestRewardUI>(type);
            EXPECT_THAT(heard, testing::ElementsAre("over chest-idle-" + name));
            heard.clear();
            if (opens) {
                screen.setContents(OpenedChest{.coins = 5});
                wait(1.2);
                EXPECT_THAT(heard, testing::IsSupersetOf({end[0], end[1], "over chest-open-" + name}));
            }
            screen.destroy();
            frame();
            if (!opens) {
                EXPECT_EQ(heard, end);
            }
        }
    }
}

/// The app of this test stores its data on disk, so the test can kill and restart it.
TEST_F(ChestRewardTest, RestartShowsTheSameCardsAgain) {
    Game& other = guest(true);
    std::string slots = "system/chests/" + other.uid();
    auto chest = recordJson(*chestSlots().chestIn(0));
    setServerValue(slots + "/chests/0", chest);
    int64_t credited = 0;
    std::vector<std::string> first;
    for (bool isKilled : {true, false}) {
        {
            Game::In in(other);
            auto& screen = openChest();
            wait(2);
            std::vector<std::string> texts;
            for (auto& card : screen.cards) texts.push_back(card.assetPieces.text());
            ASSERT_EQ(texts.size(), 3u);
            if (isKilled) {
                first = texts;
                credited = coins();
                EXPECT_TRUE(ChestSlots::pendingChest());
                wait(2);
            } else {
                EXPECT_EQ(texts, first);
                EXPECT_EQ(coins(), credited) << "it is credited once";
                tapAll(0.1);
                EXPECT_FALSE(ChestSlots::pendingChest());
            }
        }
        if (isKilled) {
            restart(other);
            signIn(other);
        }
    }
}

} // namespace
