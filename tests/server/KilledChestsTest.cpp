#include "backend/cloud/Cloud.h"
#include "rewards/chests/ChestSlots.h"
#include "server/KilledGame.h"
#include "server/account/Accounts.h"
#include "server/match/Match.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/rewards/Chests.h"

#include <fstream>
#include <map>

namespace {

/// Fixture with a player who wins and opens chests, while the game is killed again and again.
///
/// Each chest contains one piece of an asset, and consecutive chests have different assets. Otherwise, the
/// player's total could be correct although one chest was lost and another credited twice.
struct KilledChests : KilledGame {
    static constexpr int AssetCount = 24;
    static int assetIn(int chestNumber) {
        constexpr int FirstAsset = 1000; // the catalogue has none of these assets
        return FirstAsset + chestNumber % AssetCount;
    }

    /// The contents that the game has shown. The file survives the kills.
    const std::string shownContentsFile = scratch.path / "seen";
    bool isOpening = false;

    Path slotsOf(const std::string& uid) { return {"system", "chests", uid}; }
    /// Gives the player a chest as a match does, but ready to be opened.
    void winChest() {
        server->change([&, uid = game->uid()](Change& change) {
            if (uid.empty()) return;
            int city = std::stoi(change.data.configured->bet_city.begin()->first);
            if (Chests::win(change, uid, {.seats = 2, .betId = city}).empty()) return; // all slots are full
            auto newest = change.read<int>(slotsOf(uid) / "won");
            auto chests = change.read<TextMap<ChestSlotConfig>>(slotsOf(uid) / "chests");
            for (auto& [slot, chest] : chests) {
                if (chest.number != newest) continue;
                chest.status = ChestSlotConfig::Ready;
                chest.rewards.pieces = {{std::to_string(assetIn(newest)), {1, 1}}};
            }
            change.set(slotsOf(uid) / "chests", recordJson(chests));
        });
    }
    void openChest(const ChestSlots::PendingChest& chest) {
        isOpening = true;
        auto showContent = [this, chest](std::optional<OpenedChest> opened) {
            isOpening = false;
            if (opened)
                std::ofstream(shownContentsFile, std::ios::app)
                    << std::to_string(chest.number) + " " + std::to_string(opened->coins) + " " +
                           std::to_string(opened->gems) + "\n"
                    << std::flush;
        };
        chestSlots().ClaimChest_Cloud(chest, {&cloud(), showContent});
    }
    /// Continues with the chest that the player is opening, or begins to open another.
    void openNextChest(Random& random) {
        if (isOpening && random.uniform() < 0.9) return; // the player may press twice
        if (auto chest = ChestSlots::pendingChest()) {
            if (shownContents().contains(chest->number) && random.uniform() < 0.5)
                ChestSlots::clearPendingChest();
            else
                openChest(*chest);
        } else if (!chestSlots().slots.empty()) {
            auto& [slot, ready] = *chestSlots().slots.begin();
            openChest({std::atoi(slot.c_str()), ready.number, ready.chestType});
        }
    }
    void beforeSignIn() override { isOpening = false; }
    void play(Random& random) override {
        if (random.uniform() < 0.1) winChest();
        if (random.uniform() < 0.1) chestSlots().GetSlotsData();
        openNextChest(random);
    }

    struct Content {
        int coins, gems;
        bool operator==(const Content&) const = default;
    };
    /// Returns the content of each chest that the player has seen, by the chest's number.
    std::map<int, Content> shownContents() {
        std::map<int, Content> all;
        std::ifstream file(shownContentsFile);
        for (int number, coins, gems; file >> number >> coins >> gems;) {
            Content content{coins, gems};
            EXPECT_EQ(all.emplace(number, content).first->second, content)
                << "the content of a chest has changed";
        }
        return all;
    }
};

// The player wins and opens chests, while the game and its server are killed at random moments.
TEST_F(KilledChests, EachChestIsOpenedOnceAndItsContentIsSeen) {
    int kills = playAndKill();
    auto uid = game->uid();
    Random random(1);
    for (int frames = 0; frames < 2000; ++frames) { // opens the remaining chests
        Game::In in(*game);
        openNextChest(random);
        frame();
    }

    // Compares the pieces that the player owns with those in all chests.
    int wonChests = serverValue("system/chests/" + uid + "/won").get<int>();
    std::map<int, int> expectedPieces; ///< by asset
    for (int number = 1; number <= wonChests; ++number) ++expectedPieces[assetIn(number)];
    int creditedTwice = 0, lost = 0;
    for (int chest = 0; chest < AssetCount; ++chest) {
        int asset = assetIn(chest);
        auto pieces = serverValue("system/assets/" + uid + "/" + std::to_string(asset) + "/cp");
        int surplus = (pieces.is_null() ? 0 : pieces.get<int>()) - expectedPieces[asset];
        (surplus > 0 ? creditedTwice : lost) += std::abs(surplus);
    }
    auto contents = shownContents();
    std::cout << kills << " kills, " << wonChests << " chests: " << creditedTwice << " credited twice, "
              << lost << " lost, " << wonChests - int(contents.size()) << " never seen\n";
    EXPECT_GT(wonChests, kills / 2) << "too few chests for a meaningful test";
    EXPECT_EQ(creditedTwice, 0);
    EXPECT_EQ(lost, 0);
    EXPECT_EQ(int(contents.size()), wonChests);

    // The player has what new players get, and the coins and gems from the chests.
    int64_t coins = data->account->coins, gems = data->account->gems;
    for (auto& [number, content] : contents) {
        coins += content.coins;
        gems += content.gems;
    }
    EXPECT_EQ(serverValue("default/Y/" + uid + "/m/" + Accounts::Coins), coins);
    EXPECT_EQ(serverValue("default/Y/" + uid + "/m/" + Accounts::Gems), gems);
}

} // namespace
