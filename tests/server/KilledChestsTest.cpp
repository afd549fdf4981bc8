#include "backend/cloud/Cloud.h"
#include "rewards/chests/ChestSlots.h"
#include "server/KilledGame.h"
#include "server/match/Match.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/rewards/Chests.h"

#include <fstream>
#include <map>

namespace {

/// Fixture with a player who wins and opens chests, while the game is killed again and again.
///
/// Consecutive chests contain different items. Otherwise, the player's total could be correct although one
/// chest was lost and another credited twice.
struct KilledChests : KilledGame {
    static constexpr int Assets = 24;
    static constexpr int FirstAsset = 1000; ///< the catalogue has none of these assets
    const std::string seen = scratch.path / "seen";
    bool isAsking = false;

    Path slotsOf(const std::string& uid) { return {"system", "chests", uid}; }
    /// Gives the player a chest as a match does, but ready to be opened.
    void win() {
        server->change([&, uid = game->uid()](Change& change) {
            if (uid.empty()) return;
            int city = std::stoi(change.data.configured->bet_city.begin()->first);
            if (Chests::win(change, uid, {.seats = 2, .betId = city}).empty()) return;
            auto won = change.read<int>(slotsOf(uid) / "won");
            auto chests = change.read<TextMap<ChestSlotConfig>>(slotsOf(uid) / "chests");
            for (auto& [slot, chest] : chests) {
                if (chest.number != won) continue;
                chest.status = ChestSlotConfig::Ready;
                chest.rewards.pieces = {{std::to_string(FirstAsset + won % Assets), {1, 1}}};
            }
            change.set(slotsOf(uid) / "chests", recordJson(chests));
        });
    }
    void open(const ChestSlots::PendingChest& chest) {
        isAsking = true;
        auto note = [this, chest](std::optional<OpenedChest> opened) {
            isAsking = false;
            if (opened)
                std::ofstream(seen, std::ios::app)
                    << std::to_string(chest.number) + " " + std::to_string(opened->coins) + " " +
                           std::to_string(opened->gems) + "\n"
                    << std::flush;
        };
        chestSlots().ClaimChest_Cloud(chest, {&cloud(), note});
    }
    /// Continues with the chest that the player is opening, or begins to open another.
    void openNext(Random& random) {
        if (isAsking && random.uniform() < 0.9) return; // the player may press twice
        if (auto chest = ChestSlots::pendingChest()) {
            if (told().contains(chest->number) && random.uniform() < 0.5)
                ChestSlots::clearPendingChest();
            else
                open(*chest);
        } else if (!chestSlots().slots.empty()) {
            auto& [slot, ready] = *chestSlots().slots.begin();
            open({std::atoi(slot.c_str()), ready.number, ready.chestType});
        }
    }
    void installed() override { isAsking = false; }
    void play(Random& random) override {
        if (random.uniform() < 0.1) win();
        if (random.uniform() < 0.1) chestSlots().GetSlotsData();
        openNext(random);
    }

    /// Returns the coins and gems of each chest whose content the player has seen, by the chest's number.
    std::map<int, std::pair<int, int>> told() {
        std::map<int, std::pair<int, int>> all;
        std::ifstream notes(seen);
        for (int number, coins, gems; notes >> number >> coins >> gems;) {
            std::pair cards(coins, gems);
            EXPECT_EQ(all.emplace(number, cards).first->second, cards)
                << "the content of a chest has changed";
        }
        return all;
    }
};

TEST_F(KilledChests, EachChestIsOpenedOnceAndItsContentIsSeen) {
    int kills = liveAndDie();
    auto uid = game->uid();
    Random random(1);
    for (int frames = 0; frames < 2000; ++frames) {
        Game::In in(*game);
        openNext(random);
        frame();
    }

    auto cards = told();
    int64_t coins = data->account->coins, gems = data->account->gems;
    for (auto& [number, its] : cards) {
        coins += its.first;
        gems += its.second;
    }
    int won = serverValue("system/chests/" + uid + "/won").get<int>(), twice = 0, lost = 0;
    std::vector<int> owed(Assets);
    for (int number = 1; number <= won; ++number) ++owed[size_t(number % Assets)];
    for (int asset = 0; asset < Assets; ++asset) {
        auto pieces = serverValue("system/assets/" + uid + "/" + std::to_string(FirstAsset + asset) + "/cp");
        int more = (pieces.is_null() ? 0 : pieces.get<int>()) - owed[size_t(asset)];
        (more > 0 ? twice : lost) += std::abs(more);
    }
    std::cout << kills << " kills, " << won << " chests: " << twice << " credited twice, " << lost
              << " lost, " << won - int(cards.size()) << " never seen\n";
    EXPECT_GT(won, kills / 2);
    EXPECT_EQ(twice + lost, 0);
    EXPECT_EQ(int(cards.size()), won);
    EXPECT_EQ(serverValue("default/Y/" + uid + "/m/c"), coins);
    EXPECT_EQ(serverValue("default/Y/" + uid + "/m/u"), gems);
}

} // namespace
