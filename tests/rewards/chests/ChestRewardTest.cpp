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
using testing::ElementsAre;
using namespace std::string_literals;

/// Fixture with a guest who has a chest in slot 0 that can be opened. It contains pieces of one item, coins
/// and gems.
struct ChestRewardTest : HomeWorld {
    static constexpr int Item = 6, Pieces = 3, Coins = 900, Gems = 2;
    static constexpr int Slot = 0, ChestNumber = 7;
    static constexpr const char* Elite = "e"; ///< the chest's kind

    ChestRewardTest() {
        Prefs::ActiveAssetStore = true;
        assetsManager().GetAssetStoreData();
        addChest(ChestSlotConfig::Ready);
        wait(1);
    }
    static std::string recordOfChest(Game& game) { return "system/chests/" + game.uid() + "/chests/0"; }
    void addChest(ChestSlotConfig::Status status) {
        auto chest = data->rewards->chests.find(Elite)->config;
        chest.chestType = Elite;
        chest.number = ChestNumber;
        chest.status = status;
        chest.rewards.coins = {Coins, Coins};
        chest.rewards.gems = {Gems, Gems};
        chest.rewards.pieces[std::to_string(Item)] = {Pieces, Pieces};
        setServerValue(recordOfChest(game), recordJson(chest));
        chestSlots().GetSlotsData();
        wait(0.5);
    }
    /// Opens the chest, or opens it again if the player hasn't seen all its cards.
    ChestRewardUI& openChest() {
        ChestSlots::PendingChest chest{Slot, ChestNumber, Elite};
        return app().make<ChestRewardUI>(ChestSlots::pendingChest().value_or(chest));
    }
    /// Taps until the chest's screen closes. Returns how many taps had an effect.
    int tapUntilClosed(double secondsBetweenTaps) {
        int taps = 0;
        while (auto* screen = findScreen<ChestRewardUI>()) {
            if (screen->ChestOpenButton.press()) ++taps;
            secondsBetweenTaps > 0 ? wait(secondsBetweenTaps) : frame();
        }
        return taps;
    }
    static int64_t coins() { return onlineStats().totalCoins; }
    static int64_t gems() { return onlineStats().totalGems; }
    static int ownedPieces() { return assetsManager().GetAssetByID(Item)->ownedPieces; }
};

TEST_F(ChestRewardTest, ShowsPiecesThenCoinsThenGems) {
    auto coinsBefore = coins(), gemsBefore = gems();
    int piecesBefore = ownedPieces();
    auto& screen = openChest();
    auto balanceBefore = screen.coins.text();
    wait(2); // the chest opens by itself
    ASSERT_EQ(screen.cards.size(), 3u);
    EXPECT_EQ(coins(), coinsBefore + Coins) << "credited before the first card";
    EXPECT_EQ(gems(), gemsBefore + Gems);
    EXPECT_EQ(ownedPieces(), piecesBefore + Pieces);
    EXPECT_FALSE(chestSlots().chestIn(Slot)) << "an opened chest leaves its slot";

    const int amounts[] = {Pieces, Coins, Gems}, coinsCard = 1, lastCard = 2;
    for (int number = 0; number <= lastCard; ++number) {
        SCOPED_TRACE(number);
        auto& card = screen.cards[size_t(number)];
        EXPECT_EQ(screen.remainingAssets, lastCard - number);
        EXPECT_EQ(card.assetPieces.text(), "+" + std::to_string(amounts[number]));
        EXPECT_EQ(card.place.get(), Place::Dealt);
        bool isBalanceOld = screen.coins.text() == balanceBefore;
        EXPECT_EQ(isBalanceOld, number <= coinsCard)
            << "the balance changes when the card with coins is taken";
        EXPECT_TRUE(ChestSlots::pendingChest()) << "the app would open the chest again after a restart";
        EXPECT_FALSE(screen.ChestOpenButton.press()) << "a card can't be skipped early";

        wait(2);
        EXPECT_EQ(card.place.get(), Place::Taken);
        if (number == lastCard) break;
        EXPECT_EQ(screen.tapToGetAssetCallout.shown(), number == 0)
            << "the hint appears only for the first card";
        screen.ChestOpenButton.press();
        wait(0.5);
    }
    EXPECT_EQ(screen.stage.get(), ChestRewardUI::Stage::Collected) << "the last card ends the show";
    EXPECT_FALSE(ChestSlots::pendingChest());
    wait(5.5);
    EXPECT_FALSE(findScreen<ChestRewardUI>()) << "the screen closes by itself";
}

TEST_F(ChestRewardTest, AnySpeedOfTapsPaysTheChestOnce) {
    for (double secondsBetweenTaps : {0.0, 0.1, 0.45, 1.3}) {
        SCOPED_TRACE(secondsBetweenTaps);
        auto coinsBefore = coins();
        addChest(ChestSlotConfig::Ready);
        openChest();
        EXPECT_GE(tapUntilClosed(secondsBetweenTaps), 3) << "a tap shows at most one of the three cards";
        EXPECT_EQ(coins(), coinsBefore + Coins);
        EXPECT_FALSE(ChestSlots::pendingChest()) << "no card is left to show";
    }
}

TEST_F(ChestRewardTest, BackKeyShowsAllCardsThenCloses) {
    auto& screen = openChest();
    wait(2);
    app().back();
    EXPECT_EQ(screen.stage.get(), ChestRewardUI::Stage::Collected);
    for (auto& card : screen.cards) EXPECT_EQ(card.place.get(), Place::Taken);
    EXPECT_FALSE(ChestSlots::pendingChest()) << "no card is left to show";
    wait(0.5);
    back();
    EXPECT_FALSE(findScreen<ChestRewardUI>());
}

// `pendingChest` is a chest that may be open, but whose cards the player hasn't seen. The app opens it again.
TEST_F(ChestRewardTest, FailedClaimKeepsTheChestInItsSlot) {
    // The server doesn't open a locked chest.
    addChest(ChestSlotConfig::Locked);
    openChest();
    wait(2);
    EXPECT_FALSE(findScreen<ChestRewardUI>());
    EXPECT_FALSE(ChestSlots::pendingChest());
    EXPECT_TRUE(chestSlots().chestIn(Slot));

    // The server doesn't answer.
    addChest(ChestSlotConfig::Ready);
    openChest();
    waitWithoutServer(12); // the app stops waiting after 10 seconds
    EXPECT_FALSE(findScreen<ChestRewardUI>());
    EXPECT_TRUE(chestSlots().chestIn(Slot));
    EXPECT_TRUE(ChestSlots::pendingChest()) << "the server may have opened the chest";
}

// A player with all pieces of an item can buy it. The card of the chest that brought the last piece says so.
TEST_F(ChestRewardTest, CardShowsWhenAnItemIsComplete) {
    auto& item = *assetsManager().GetAssetByID(Item);
    const int needed = item.pieces;
    const struct {
        const char* what;
        int ownedPieces, status; ///< of the item, after the chest was opened
        std::string textKey;
    } cases[] = {
        {"pieces are missing", 10, AssetConfig::Locked, "chest_pieces_missing"},
        {"the chest had the last pieces", needed, AssetConfig::ForSale, "chest_asset_complete"},
        {"complete before, so it's no news", needed + 5, AssetConfig::ForSale, ""},
        {"bought before, so it needs no pieces", 10, AssetConfig::Bought, ""},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        assetsManager().UpdateUserAssets(Item, c.ownedPieces - item.ownedPieces, c.status);
        auto& screen = app().make<ChestRewardUI>(Elite);
        screen.setContents(
            OpenedChest{.assets = {{std::to_string(Item), {.gainedPieces = 3, .lockedStatus = c.status}}}});
        auto& card = screen.cards[0];
        EXPECT_EQ(card.standing.shown() ? card.standing.term() : "", c.textKey);
        EXPECT_EQ(card.complete, c.textKey == "chest_asset_complete");
        screen.destroy();
    }
}

// A closed chest has a sound of its own, depending on its kind. `FakeAudio` records "over" and the clip's
// name when it starts, and "stop" with the name of each silenced audio source.
TEST_F(ChestRewardTest, IdleSoundStopsWhenTheChestOpensOrCloses) {
    auto& sounds = app().make<FakeAudio>().calls;
    for (auto& [kind, name] : std::map<std::string, std::string>{
             {"p", "pro"}, {"e", "elite"}, {"m", "master"}, {"gm", "grand-master"}}) {
        SCOPED_TRACE(name);
        auto showClosedChest = [&]() -> ChestRewardUI& {
            sounds.clear();
            auto& screen = app().make<ChestRewardUI>(kind);
            EXPECT_THAT(sounds, ElementsAre("over chest-idle-" + name));
            sounds.clear();
            return screen;
        };
        auto& opened = showClosedChest();
        opened.setContents(OpenedChest{.coins = 5});
        wait(1.2);
        EXPECT_THAT(sounds,
                    testing::IsSupersetOf({"stop effects"s, "stop layers"s, "over chest-open-" + name}));
        opened.destroy();
        frame();

        showClosedChest().destroy();
        frame();
        EXPECT_THAT(sounds, ElementsAre("stop effects", "stop layers"));
    }
}

TEST_F(ChestRewardTest, RestartShowsTheSameCardsAgain) {
    Game& device = guest(StoresData);
    // This player gets a copy of the fixture's chest.
    setServerValue(recordOfChest(device), recordJson(*chestSlots().chestIn(Slot)));
    auto openAndReadCards = [this] {
        auto& screen = openChest();
        wait(2);
        std::vector<std::string> texts;
        for (auto& card : screen.cards) texts.push_back(card.assetPieces.text());
        return texts;
    };
    std::vector<std::string> cards;
    int64_t coinsAfterOpening = 0;
    {
        Game::In onDevice(device);
        cards = openAndReadCards();
        ASSERT_EQ(cards.size(), 3u);
        coinsAfterOpening = coins();
        EXPECT_TRUE(ChestSlots::pendingChest());
        wait(2);
    }
    restart(device);
    signIn(device);

    Game::In onDevice(device);
    EXPECT_EQ(openAndReadCards(), cards);
    EXPECT_EQ(coins(), coinsAfterOpening) << "the chest is paid once";
    tapUntilClosed(0.1);
    EXPECT_FALSE(ChestSlots::pendingChest());
}

} // namespace
