#include "records/ChestSlotConfig.h"
#include "records/PiggyBankResponseData.h"
#include "server/Players.h"
#include "server/account/OwnedAssets.h"
#include "server/match/Matches.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "server/rewards/Piggy.h"

using testing::ElementsAre;

namespace {

/// Tests the rewards that a match brings besides its prize: chests, and coins for the piggy bank.
struct MatchGiftsTest : Players {
    /// India, where matches of two and of four have the same fee.
    const int city = std::stoi(data->configured->bet_city.begin()->first);
    const int64_t fee = findBet(data->bets, city)->fee;

    /// Plays a match. The players take their seats in this order. Then the players in `leavers` leave, one
    /// after the other.
    Json play(std::vector<Player*> all, std::vector<int> leavers, bool isPrivate = false) {
        server->change([&](Change& change) {
            std::vector<Match::Player> seats;
            for (auto* one : all) seats.push_back({.uid = one->uid, .shots = 3});
            Matches::create(change, {.seats = int(all.size()), .betId = city, .isPrivate = isPrivate}, seats);
        });
        for (auto* one : all) takeSeat(*one);
        for (auto* one : all) EXPECT_TRUE(join(*one));
        for (int who : leavers) EXPECT_TRUE(write(*all[size_t(who)], "P/T/" + all[size_t(who)]->key, 1));
        EXPECT_EQ(serverValue(at(*all[0], "s")), 4);
        return serverValue(at(*all[0], "O/W"));
    }
    /// Returns the numbers of the player's chests in the order of their slots; 0 for an empty slot.
    std::vector<int> chests(const Player& who) {
        auto slots = read<TextMap<ChestSlotConfig>>("system/chests/" + who.uid + "/chests");
        std::vector<int> numbers;
        for (auto* slot : {"0", "1", "2"}) numbers.push_back(slots.contains(slot) ? slots[slot].number : 0);
        return numbers;
    }
    PiggyBanksData banks(const Player& who) {
        return read<PiggyBanksData>("system/rewards/" + who.uid + "/piggy");
    }
};

TEST_F(MatchGiftsTest, AWinFillsAFreeChestSlot) {
    auto winner = player(), loser = player();
    for (int won = 1; won <= 3; ++won) EXPECT_EQ(play({&winner, &loser}, {1})["chest"], "p");
    EXPECT_FALSE(play({&winner, &loser}, {1}).contains("chest")) << "all slots are full";
    EXPECT_THAT(chests(winner), ElementsAre(1, 2, 3));
    EXPECT_THAT(chests(loser), ElementsAre(0, 0, 0));
    auto stands = [&](const char* slot) {
        return serverValue("system/chests/" + winner.uid + "/chests/" + slot + "/s");
    };
    EXPECT_EQ(stands("0"), int(ChestSlotConfig::Ready)) << "a player's first chest is ready at once";
    EXPECT_EQ(stands("1"), int(ChestSlotConfig::Locked));

    setServerValue("system/chests/" + winner.uid + "/chests/1", {});
    play({&winner, &loser}, {1}, true);
    EXPECT_THAT(chests(winner), ElementsAre(1, 0, 3)) << "a match between friends brings only coins";
    play({&winner, &loser}, {1});
    EXPECT_THAT(chests(winner), ElementsAre(1, 4, 3));

    server->change([&](Change& change) {
        for (auto& [id, asset] : data->assets->catalogue)
            OwnedAssets::addPieces(change, winner.uid, asset.id, 1000);
    });
    setServerValue("system/chests/" + winner.uid + "/chests/1", {});
    play({&winner, &loser}, {1});
    auto chest = read<ChestSlotConfig>("system/chests/" + winner.uid + "/chests/1");
    EXPECT_EQ(chest.number, 5);
    EXPECT_TRUE(chest.rewards.pieces.empty()) << "the player needs no more pieces";
}

TEST_F(MatchGiftsTest, OfFourPlayersOnlyAWinnerWhoStaysGetsAChest) {
    auto i = player(), j = player(), k = player(), l = player();
    auto result = play({&i, &j, &k, &l}, {2, 1, 3});
    EXPECT_EQ(result["chest1"], "p");
    for (auto* none : {"chest", "chest2", "chest3", "chest4"}) EXPECT_FALSE(result.contains(none)) << none;
    EXPECT_THAT(chests(i), ElementsAre(1, 0, 0));
    EXPECT_THAT(chests(k), ElementsAre(0, 0, 0)) << "this player left before the partner won";
}

TEST_F(MatchGiftsTest, APartOfTheFeeFillsThePiggyBankUntilItIsFull) {
    auto winner = player(), loser = player();
    int share = int(fee * data->rewards->bankShare / 100);
    constexpr int First = 25000, Second = 90000; // coins that the shop sells for the banks' prices
    data->rewards->banks[0].capacity = First + share * 5 / 2;
    play({&winner, &loser}, {1}, true);
    EXPECT_EQ(banks(winner).currentBank, 0) << "a match between friends adds nothing to the bank";
    for (int saved : {share, 2 * share, share * 5 / 2, share * 5 / 2}) {
        play({&winner, &loser}, {1});
        EXPECT_EQ(banks(winner).bank1->coins, First + saved);
        EXPECT_EQ(banks(loser).bank1->coins, First + saved);
    }
    EXPECT_EQ(serverValue("event/E/" + loser.uid + "/p/c"), share * 5 / 2 - 2 * share)
        << "the game is notified";

    for (int bank : {1, 2}) {
        server->change([&](Change& change) { Piggy::breakBank(change, {winner.uid}, bank); });
        play({&winner, &loser}, {1});
        EXPECT_EQ(banks(winner).bank2->coins, Second + share)
            << "the second bank follows the first, and there is no third";
    }
}

} // namespace
