#include "rewards/chests/ChestSlots.h"
#include "server/KilledGame.h"
#include "server/match/Match.h"
#include "server/rewards/Chests.h"

#include <fstream>
#include <set>

namespace {

/// A player who wins chests and opens them, and is killed between.
///
/// Each chest has one piece of an asset that goes by its number. So one that is credited twice can't hide
/// another that is lost.
struct KilledChests : KilledGame {
    static constexpr int Assets = 24;
    static constexpr int FirstAsset = 1000; ///< the catalogue knows none of them
    const std::string seen = scratch.path / "seen";
    int killedOpening = 0;
    bool isAsking = false;

    Path slotsOf(const std::string& uid) { return {"system", "chests", uid}; }
    /// A chest as a match brings it, but ready.
    void win() {
        server->change([&, uid = game->uid()](Change& change) {
            if (uid.empty()) return;
            int city = std::stoi(change.data.configured.bet_city.begin()->first);
            if (Chests::win(change, uid, {.seats = 2, .bet = city}).empty()) return;
            auto won = change.read<int>(slotsOf(uid) / "won");
            auto chests = change.read<TextMap<ChestSlotConfig>>(slotsOf(uid) / "chests");
            for (auto& [slot, chest] : chests) {
                if (chest.number != won) continue;
                chest.status = ChestSlotConfig::Ready;
                chest.r.pieces = {{std::to_string(FirstAsset + won % Assets), {1, 1}}};
            }
            change.set(slotsOf(uid) / "chests", recordJson(chests));
        });
    }
    void open(const ChestSlots::InHand& chest) {
        isAsking = true;
        chestSlots().ClaimChest_Cloud(chest, {&cloud(), [this, chest](auto opened) {
                                                  isAsking = false;
                                                  if (!opened) return;
                                                  std::ofstream(seen, std::ios::app)
                                                      << std::to_string(chest.number) + " " +
                                                             std::to_string(opened->coins) + " " +
                                                             std::to_string(opened->gems) + " " +
                                                             opened->assets.begin()->first + "\n"
                                                      << std::flush;
                                              }});
    }
    void installed() override { isAsking = false; }
    void play(Random& chance) override {
        if (chance.uniform() < 0.1) win();
        if (chance.uniform() < 0.1) chestSlots().GetSlotsData();
        if (isAsking && chance.uniform() < 0.9) return;
        // What was in hand at the end is opened again, until the player has seen it.
        if (auto chest = ChestSlots::inHand()) {
            if (hasSeen(chest->number) && chance.uniform() < 0.5)
                ChestSlots::putAway();
            else
                open(*chest);
        } else if (!chestSlots().slots.empty()) {
            auto& [slot, ready] = *chestSlots().slots.begin();
            open({std::atoi(slot.c_str()), ready.number, ready.chestType});
        }
    }
    bool hasSeen(int number) {
        std::ifstream notes(seen);
        for (std::string line; std::getline(notes, line);)
            if (std::atoi(line.c_str()) == number) return true;
        return false;
    }
};

TEST_F(KilledChests, EachIsOpenedOnceAndItsCardsAreAllSeen) {
    int kills = liveAndDie();
    auto uid = game->uid();
    Random calm(1);
    {
        Game::In in(*game);
        while (ChestSlots::inHand() || !chestSlots().slots.empty()) {
            if (auto chest = ChestSlots::inHand(); chest && hasSeen(chest->number))
                ChestSlots::putAway();
            else if (!isAsking)
                open(chest.value_or(ChestSlots::InHand{std::atoi(chestSlots().slots.begin()->first.c_str()),
                                                       chestSlots().slots.begin()->second.number}));
            frame();
        }
    }
    std::map<int, std::string> cards;
    std::ifstream notes(seen);
    int told = 0;
    for (std::string line; std::getline(notes, line); ++told) {
        auto& known = cards[std::atoi(line.c_str())];
        if (known.empty()) known = line;
        EXPECT_EQ(line, known) << "it has changed";
    }
    int won = held("system/chests/" + uid + "/won").get<int>();
    int64_t coins = data->account.coins, gems = data->account.gems;
    std::vector<int> owed(Assets);
    for (int number = 1; number <= won; ++number) ++owed[size_t(number % Assets)];
    for (auto& [number, line] : cards) {
        std::istringstream words(line);
        int64_t no = 0, itsCoins = 0, itsGems = 0;
        words >> no >> itsCoins >> itsGems;
        coins += itsCoins;
        gems += itsGems;
    }
    int twice = 0, lost = 0;
    for (int asset = 0; asset < Assets; ++asset) {
        auto pieces = held("system/assets/" + uid + "/" + std::to_string(FirstAsset + asset) + "/cp");
        int more = (pieces.is_null() ? 0 : pieces.get<int>()) - owed[size_t(asset)];
        (more > 0 ? twice : lost) += std::abs(more);
    }
    std::cout << kills << " kills, " << won << " chests, told " << told << " times: " << twice
              << " credited twice, " << lost << " lost, " << won - int(cards.size()) << " never seen\n";
    EXPECT_GT(won, kills / 2);
    EXPECT_EQ(twice + lost, 0);
    EXPECT_EQ(int(cards.size()), won);
    EXPECT_EQ(held("default/Y/" + uid + "/m/c"), coins);
    EXPECT_EQ(held("default/Y/" + uid + "/m/u"), gems);
}

} // namespace
