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

/// Books a match in a player's statistics.
void book(MultiplayerStats_Node& stats, bool won, int64_t prize) {
    ++stats.totalPlayed;
    stats.totalWon += won;
    if (won) stats.totalWinAmount += prize;
}

bool isWonAtBoard(const Match& match, int winner) {
    auto& last = match.books.shot;
    return last && last->winner >= 0 && (last->winner - winner) % 2 == 0;
}

/// What the match brings who has won it: the prize, or nothing if he has won enough today, less what he lost.
/// Accounts cost nothing, and somebody's own ones lose to him as he likes. But rich friends play all evening:
/// who had more than that before today may lose it to anybody.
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
    int64_t prize = 0, coins = 0; ///< what he is given: the prize, or his fee back
};

/// Whoever is out has lost his fee, also when his partner wins. Whoever has stayed is paid, however few the
/// shots, until he has won enough for a day.
std::vector<Share> sharesIn(Match& match, int winner) {
    std::vector<Share> all(match.books.players.size());
    for (int player = 0; player < int(all.size()); ++player) {
        auto& own = all[size_t(player)];
        own.hasWon = (player - winner) % 2 == 0 && !match.isOut(player);
        if (own.hasWon) own.prize = bookPrize(match, player);
    }
    bool isPaid = std::ranges::any_of(all, &Share::prize);
    for (size_t player = 0; player < all.size(); ++player) {
        // Friends lose nothing that nobody wins: of four, each loses to the one before him.
        auto &own = all[player], &over = all[(player + 3) % all.size()];
        bool isFree = match.books.kind.isPrivate && !match.isOut(int(player)) &&
                      (!isPaid || (over.hasWon && !over.prize));
        own.coins = !own.prize && (own.hasWon || isFree) ? match.books.fee : own.prize;
    }
    return all;
}

/// Experience, and matches won in a row: for who has come without a friend.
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

/// Automatic players race in their own way. Who lost on purpose would do so at the winner's own address.
void countForRaces(const Match& match, int player) {
    auto& change = match.change;
    auto& winner = match.books.players[size_t(player)];
    if (Accounts::isAutomatic(change, winner.uid)) return;
    for (size_t loser = size_t(player + 1) % 2; loser < match.books.players.size(); loser += 2)
        if (!winner.address.empty() && match.books.players[loser].address == winner.address) return;
    Boards::win(change, winner.uid, match.books.prize);
    if (!match.books.kind.gold) Leagues::win(change, winner.uid, match.books.prize, winner.since);
}

/// Whether any of the others is no automatic player.
bool metPeople(const Match& match, int player) {
    for (int other = 0; other < int(match.books.players.size()); ++other)
        if (other != player && !match.isAutomatic(other)) return true;
    return false;
}

/// It stays in his status until his game has shown it, perhaps at its next start.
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
        // They are there before the record that tells of them.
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
        if (!four && !won) continue; // of two, the record tells the winner's experience alone
        result["lx" + ofFour] = before.xp;
        result["ll" + ofFour] = before.level;
        result["x" + (four ? number : "1")] = xp;
        result["cx" + (four ? number : "1")] = stats.xp;
    }
    change.set(match.node / Node::OTHERS / Node::WINNERS, std::move(result));
    match.end(Match::Over);
}
