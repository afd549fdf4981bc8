#include "records/PlayerStatus.h"
#include "rules/ConstantsMp.h"
#include "server/account/Accounts.h"
#include "server/account/Booster.h"
#include "server/competition/Boards.h"
#include "server/competition/Leagues.h"
#include "server/match/Matches.h"
#include "server/match/Search.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/ServerData.h"
#include "server/rewards/Chests.h"
#include "server/rewards/Piggy.h"
#include "server/rewards/Rewards.h"
#include "server/rewards/Tasks.h"

#include <algorithm>

using Node = Match::Node;

namespace {

/// Adds the result of a match to a player's statistics.
void book(MultiplayerStats_Node& stats, bool won, int64_t prize) {
    ++stats.totalPlayed;
    stats.totalWon += won;
    if (won) stats.totalWinAmount += prize;
}

bool isWonAtBoard(const Match& match, int winner) {
    auto& last = match.books.shot;
    return last && last->winner >= 0 && (last->winner - winner) % 2 == 0;
}

/// Returns the prize for the winner, or 0 if they have already won too many coins today. Without this limit,
/// players could win coins from accounts that they have created themselves.
///
/// The limit doesn't apply if the loser was rich before today's matches, so that rich friends can play all
/// evening.
int64_t bookPrize(Match& match, int winner) {
    auto& change = match.change;
    auto& books = match.books;
    auto& loser = books.players[size_t(match.playerAfter(winner))].uid;
    auto today = Days::today(change, "UTC", {});
    auto ofWinner = Rewards::bookOf({books.players[size_t(winner)].uid}) / "wonCoins";
    auto ofLoser = Rewards::bookOf({loser}) / "wonCoins";
    auto won = change.read<Days::Count>(ofWinner), wonByLoser = change.read<Days::Count>(ofLoser);
    won.add(today, books.prize - books.fee);
    if (auto most = change.data.matches->wonCoins; won.done > most) {
        auto left = change.read<int64_t>(Accounts::statsOf({loser}) / "m" / Accounts::Coins);
        return left + books.fee - wonByLoser.on(today) > most ? books.prize : 0;
    }
    wonByLoser.add(today, -books.fee);
    change.set(ofWinner, recordJson(won));
    change.set(ofLoser, recordJson(wonByLoser));
    return books.prize;
}

struct Share {
    bool hasWon = false;
    int64_t prize = 0, coins = 0; ///< the coins that the player gets: the prize, or the returned fee
};

/// Returns what each player gets from the match. Players who have left lose their fee, even if their partner
/// wins. Winners who have stayed get the prize even after a very short match, up to the daily limit.
std::vector<Share> sharesIn(Match& match, int winner) {
    std::vector<Share> all(match.books.players.size());
    for (int player = 0; player < int(all.size()); ++player) {
        auto& own = all[size_t(player)];
        own.hasWon = (player - winner) % 2 == 0 && !match.isOut(player);
        if (own.hasWon) own.prize = bookPrize(match, player);
    }
    bool isPaid = std::ranges::any_of(all, &Share::prize);
    for (size_t player = 0; player < all.size(); ++player) {
        // `over` is an opponent, who gets this player's fee if the player loses. In a private match, the
        // player gets the fee back if `over` has reached the daily limit for prizes.
        auto &own = all[player], &over = all[(player + 3) % all.size()];
        bool isFree = match.books.kind.isPrivate && !match.isOut(int(player)) &&
                      (!isPaid || (over.hasWon && !over.prize));
        own.coins = !own.prize && (own.hasWon || isFree) ? match.books.fee : own.prize;
    }
    return all;
}

/// Adds experience and updates the winning streak. Matches that a player joined with a friend don't count.
void bookProgress(MultiplayerStats_Node& stats, bool won, int xp, const TextMap<int>& xpOfLevels) {
    stats.streak = won ? stats.streak + 1 : 0;
    stats.bestStreak = std::max(stats.bestStreak, stats.streak);
    stats.xp += xp;
    while (auto* needed = xpOfLevels.find(std::to_string(stats.level + 1))) {
        if (stats.xp < *needed) break;
        stats.xp -= *needed;
        stats.levelUp = std::to_string(++stats.level);
    }
}

/// Counts the win for leagues and leaderboards. Wins over a player at the same address don't count, because
/// that player may lose on purpose. Wins of automatic players don't count either.
void countForRaces(const Match& match, int player) {
    auto& change = match.change;
    auto& winner = match.books.players[size_t(player)];
    if (Accounts::isAutomatic(change, winner.uid)) return;
    for (size_t loser = size_t(player + 1) % 2; loser < match.books.players.size(); loser += 2)
        if (!winner.address.empty() && match.books.players[loser].address == winner.address) return;
    Boards::win(change, winner.uid, match.books.prize);
    if (!match.books.kind.gold) Leagues::win(change, winner.uid, match.books.prize, winner.since);
}

/// Returns whether at least one of the other players is a person, not an automatic player.
bool metPeople(const Match& match, int player) {
    for (int other = 0; other < int(match.books.players.size()); ++other)
        if (other != player && !match.isAutomatic(other)) return true;
    return false;
}

/// Writes the match result to the player's status record. The result stays there until the player's client
/// has shown it, perhaps at its next start.
void tellOfEnd(const Match& match, int player, bool won, int64_t prize) {
    constexpr int Ended = 4;
    auto& uid = match.books.players[size_t(player)].uid;
    auto& change = match.change;
    auto status = Matches::statusOf(uid);
    if (!Matches::isToldOf(match, uid)) return;
    change.set(status / "gst", Ended);
    change.set(status / "gr",
               {{"w1", Match::keyOf(won ? player : match.playerAfter(player))}, {"c1", prize}});
}

} // namespace

void Matches::finish(Match& match, TokensFinalPosition board, int winner) {
    auto& change = match.change;
    while (match.isOut(winner)) winner = match.playerAfter(match.playerAfter(winner));
    bool isPrivate = match.books.kind.isPrivate, isAtBoard = isWonAtBoard(match, winner);
    board.u.clear();
    match.publish(std::move(board));

    bool four = match.books.players.size() == 4;
    auto shares = sharesIn(match, winner);
    Json result = {{"w1", Match::keyOf(winner)}, {"c1", std::ranges::max(shares, {}, &Share::prize).prize}};
    for (int player = 0; player < int(match.books.players.size()); ++player) {
        bool isOut = match.isOut(player), hasPlayed = isAtBoard || match.hasPlayed(player);
        auto [won, prize, coins] = shares[size_t(player)];
        auto& own = match.books.players[size_t(player)];
        bool counts = !isPrivate && !own.hasPartner;
        int xp = counts && hasPlayed ? own.xp + *change.data.matches->xp.find(won ? "win" : "loss") : 0;
        if (Booster::isOn(change, own.uid)) xp *= 2;
        auto place = Accounts::statsOf({own.uid}) / "m";
        auto before = change.read<MultiplayerStats_Node>(place), stats = before;
        stats.totalCoins += coins;
        if (!isPrivate) book(stats, won, prize);
        if (counts) bookProgress(stats, won, xp, change.data.configured->XpMap);
        change.set(place, recordJson(stats));
        // The chest is stored before the match result, so that clients already have it when they show the
        // result.
        std::string chest;
        if (!isPrivate && hasPlayed) {
            if (won) chest = Chests::win(change, own.uid, match.books.kind);
            Piggy::fill(change, own.uid, match.books.fee, match.node[2]);
        }
        if (hasPlayed && !isOut)
            Tasks::countMatch(change, own.uid,
                              {.kind = match.books.kind,
                               .prize = match.books.prize,
                               .isWon = won,
                               .coins = prize,
                               .metPeople = metPeople(match, player)});
        if (prize && hasPlayed && !isPrivate) countForRaces(match, player);
        tellOfEnd(match, player, won, prize);

        auto number = std::to_string(player + 1), ofFour = four ? number : "";
        result["l" + number] = stats.level;
        result["E" + number] = Leagues::coinsOf(change, own.uid);
        if (isOut) result["t" + ofFour] = 1;
        if (won && !prize) result["n" + number] = 1;
        if (!chest.empty()) result["chest" + ofFour] = chest;
        if (!four && !won) continue; // with two players, the record has only the winner's experience
        result["lx" + ofFour] = before.xp;
        result["ll" + ofFour] = before.level;
        result["x" + (four ? number : "1")] = xp;
        result["cx" + (four ? number : "1")] = stats.xp;
    }
    change.set(match.node / Node::OTHERS / Node::WINNERS, std::move(result));
    match.end(Match::Over);
}
