#include "records/ChestSlotConfig.h"
#include "records/PiggyBankResponseData.h"
#include "server/Players.h"
#include "server/account/OwnedAssets.h"
#include "server/match/Matches.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "server/rewards/Piggy.h"

using testing::Each, testing::ElementsAre;

namespace {

constexpr const char* ProChest = "p"; // the only kind of chest in India
constexpr int NoChest = 0;

/// Tests the rewards that a match brings besides its prize: chests, and coins for the piggy bank.
struct MatchGiftsTest : Players {
    /// India, where matches of two and of four have the same fee.
    const int city = std::stoi(data->configured->bet_city.begin()->first);
    const int64_t fee = findBet(data->bets, city)->fee;

    /// Plays a match. The players take their seats in this order. Then those in `leavers` leave, one after
    /// the other, until one side has no players left. Returns the result.
    Json playMatch(std::vector<Player*> players, std::vector<Player*> leavers, bool isPrivate = false) {
        server->change([&](Change& change) {
            std::vector<Match::Player> seats;
            for (auto* one : players) // fewer than three shots would bring only coins
                seats.push_back({.uid = one->uid, .shots = 3});
            Matches::create(change, {.seats = int(players.size()), .betId = city, .isPrivate = isPrivate},
                            seats);
        });
        for (auto* one : players) takeSeat(*one);
        for (auto* one : players) EXPECT_TRUE(join(*one));
        for (auto* one : leavers) EXPECT_TRUE(leaveMatch(*one));
        EXPECT_EQ(matchState(*players[0]), MatchIsOver);
        return serverValue(matchPath(*players[0], "O/W"));
    }
    static std::string slotPath(const Player& player, int slot) {
        return "system/chests/" + player.uid + "/chests/" + std::to_string(slot);
    }
    void emptySlot(const Player& player, int slot) { setServerValue(slotPath(player, slot), {}); }
    /// Returns the numbers of the player's chests, in the order of their slots. The server numbers the chests
    /// that a player wins from 1.
    std::vector<int> chestNumbers(const Player& player) {
        std::vector<int> numbers;
        for (int slot : {0, 1, 2}) {
            auto number = serverValue(slotPath(player, slot) + "/no");
            numbers.push_back(number.is_null() ? NoChest : number.get<int>());
        }
        return numbers;
    }
    PiggyBanksData piggyBanks(const Player& player) {
        return read<PiggyBanksData>("system/rewards/" + player.uid + "/piggy");
    }
};

TEST_F(MatchGiftsTest, AWinFillsAFreeChestSlot) {
    auto winner = newPlayer(), loser = newPlayer();
    auto winMatch = [&](bool isPrivate = false) { // the loser leaves
        return playMatch({&winner, &loser}, {&loser}, isPrivate);
    };
    enum { Locked, Unlocking, Ready };
    auto stateOfChest = [&](int slot) { return serverValue(slotPath(winner, slot) + "/s"); };
    for (int wins = 1; wins <= 3; ++wins) EXPECT_EQ(winMatch()["chest"], ProChest);
    EXPECT_FALSE(winMatch().contains("chest")) << "all slots are full";
    EXPECT_THAT(chestNumbers(winner), ElementsAre(1, 2, 3));
    EXPECT_THAT(chestNumbers(loser), Each(NoChest));
    EXPECT_EQ(stateOfChest(0), int(Ready)) << "a player's first chest can be opened at once";
    EXPECT_EQ(stateOfChest(1), int(Locked));

    emptySlot(winner, 1);
    winMatch(/*isPrivate=*/true);
    EXPECT_THAT(chestNumbers(winner), ElementsAre(1, NoChest, 3))
        << "a match between friends brings only coins";
    winMatch();
    EXPECT_THAT(chestNumbers(winner), ElementsAre(1, 4, 3)) << "the next chest is in the free slot";

    // The player collects more than enough pieces of each asset.
    server->change([&](Change& change) {
        for (auto& [id, asset] : data->assets->catalogue)
            OwnedAssets::addPieces(change, winner.uid, asset.id, 1000);
    });
    emptySlot(winner, 1);
    winMatch();
    EXPECT_THAT(chestNumbers(winner), ElementsAre(1, 5, 3));
    auto chest = read<ChestSlotConfig>(slotPath(winner, 1));
    EXPECT_TRUE(chest.rewards.pieces.empty()) << "the player needs no more pieces";
}

TEST_F(MatchGiftsTest, OfFourPlayersOnlyAWinnerWhoStaysGetsAChest) {
    auto winner = newPlayer(), opponent1 = newPlayer(), partner = newPlayer(), opponent2 = newPlayer();
    auto result = playMatch({&winner, &opponent1, &partner, &opponent2}, {&partner, &opponent1, &opponent2});
    EXPECT_EQ(result["chest1"], ProChest) << "the chest of the first seat";
    for (auto* other : {"chest", "chest2", "chest3", "chest4"}) EXPECT_FALSE(result.contains(other)) << other;
    EXPECT_THAT(chestNumbers(winner), ElementsAre(1, NoChest, NoChest));
    EXPECT_THAT(chestNumbers(partner), Each(NoChest)) << "this player left before the partner won";
}

// Players can buy the coins in their piggy bank. It begins with the coins that the shop sells for the same
// price.
TEST_F(MatchGiftsTest, APartOfTheFeeFillsThePiggyBankUntilItIsFull) {
    auto winner = newPlayer(), loser = newPlayer();
    auto play = [&](bool isPrivate = false) { playMatch({&winner, &loser}, {&loser}, isPrivate); };
    int share = int(fee * data->rewards->bankShare / 100); // `bankShare` is in percent
    int most = share * 5 / 2;                              // so the third match fills the first bank
    constexpr int FirstBank = 25000, SecondBank = 90000;   // coins at the beginning
    data->rewards->banks[0].capacity = FirstBank + most;
    play(/*isPrivate=*/true);
    EXPECT_EQ(piggyBanks(winner).currentBank, 0) << "a match between friends adds nothing to the bank";
    for (int saved : {share, 2 * share, most, most}) {
        play();
        EXPECT_EQ(piggyBanks(winner).bank1->coins, FirstBank + saved);
        EXPECT_EQ(piggyBanks(loser).bank1->coins, FirstBank + saved);
    }
    EXPECT_EQ(serverValue("event/E/" + loser.uid + "/p/c"), most - 2 * share)
        << "the game is notified of what the third match has added";

    for (int bank : {1, 2}) {
        server->change([&](Change& change) { Piggy::breakBank(change, {winner.uid}, bank); });
        play();
        EXPECT_EQ(piggyBanks(winner).bank2->coins, SecondBank + share)
            << "the second bank follows the first, and there is no third";
    }
}

} // namespace
