#include "records/PlayerStatus.h"
#include "rules/ConstantsMp.h"
#include "server/account/Accounts.h"
#include "server/account/Booster.h"
#include "server/competition/Boards.h"
#include "server/competition/Leagues.h"
#include "server/match/Matches.h"
#include "server/match/Referee.h"
#include "server/match/Search.h"
#include "server/numbers/AccountData.h"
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

/// Whether the match says anything of its players: it was won at the board, or both sides have come to play.
bool isPlayed(const Match& match, int winner) {
    constexpr int Enough = 3;
    return isWonAtBoard(match, winner) ||
           std::min(match.shotsOf(winner), match.shotsOf(match.playerAfter(winner))) >= Enough;
}

/// He has won so little yet that his coins may be those that any new account is given.
bool isYoung(Change& change, const std::string& uid) {
    constexpr int Starts = 4;
    auto stats = change.read<MultiplayerStats_Node>(Accounts::statsOf({uid}) / "m");
    return stats.totalWinAmount < Starts * change.data.account->coins && !Accounts::isAutomatic(change, uid);
}

/// How a match was won, and what can be won like that in a day.
struct Way {
    const char* book;
    int64_t most;
};

/// Accounts cost nothing, and somebody's own ones lose to him as he likes: before anybody has played, from
/// ahead, or at the board; and what they hold they may have won from others like them.
Way wayOf(Match& match, const TokensFinalPosition& board, int winner, bool hasPlayed) {
    auto& most = *match.change.data.matches;
    if (match.books.kind.isPrivate || !hasPlayed) return {"easyCoins", most.easyCoins};
    int leader = Referee::leader(match.rules(), board);
    bool isEarned =
        isWonAtBoard(match, winner) || (leader >= 0 && (match.playerAt(leader) - winner) % 2 == 0);
    for (size_t loser = size_t(winner + 1) % 2; loser < match.books.players.size(); loser += 2)
        isEarned = isEarned && !isYoung(match.change, match.books.players[loser].uid);
    return isEarned ? Way{"wonCoins", most.wonCoins} : Way{"youngCoins", most.youngCoins};
}

/// Says whether all who win may have it, today.
bool bookGain(Match& match, int winner, Way way) {
    auto& change = match.change;
    return change.attempt([&] {
        auto today = Days::today(change, "UTC", {});
        int64_t gain = match.books.prize - match.books.fee;
        for (size_t player = size_t(winner) % 2; player < match.books.players.size(); player += 2) {
            if (match.isOut(int(player))) continue;
            auto place = Rewards::bookOf({match.books.players[player].uid}) / way.book;
            auto won = change.read<Days::Count>(place);
            if (won.on(today) && won.on(today) + gain > way.most) throw Refusal("that is enough for today");
            won.add(today, int(gain));
            change.set(place, recordJson(won));
        }
    });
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

/// Automatic players race in their own way.
void countForRaces(const Match& match, const Match::Player& winner) {
    auto& change = match.change;
    if (Accounts::isAutomatic(change, winner.uid)) return;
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
void tellOfEnd(const Match& match, int player, bool won) {
    constexpr int Ended = 4;
    auto& uid = match.books.players[size_t(player)].uid;
    auto& change = match.change;
    auto status = Matches::statusOf(uid);
    if (!Matches::isToldOf(match, uid)) return;
    change.set(status / "gst", Ended);
    change.set(status / "gr",
               {{"w1", Match::keyOf(won ? player : match.playerAfter(player))}, {"c1", match.books.prize}});
}

} // namespace

void Matches::finish(Match& match, TokensFinalPosition board, int winner) {
    auto& change = match.change;
    while (match.isOut(winner)) winner = match.playerAfter(match.playerAfter(winner));
    bool isPrivate = match.books.kind.isPrivate, hasPlayed = isPlayed(match, winner);
    bool isPaid = bookGain(match, winner, wayOf(match, board, winner, hasPlayed));
    if (!isPaid) match.books.prize = match.books.fee;
    board.u.clear();
    match.publish(std::move(board));

    bool four = match.books.players.size() == 4;
    Json result = {{"w1", Match::keyOf(winner)}, {"c1", match.books.prize}};
    for (int player = 0; player < int(match.books.players.size()); ++player) {
        // Whoever is out has lost his fee, also when his partner wins.
        bool isOut = match.isOut(player), won = (player - winner) % 2 == 0 && !isOut;
        auto& own = match.books.players[size_t(player)];
        bool counts = !isPrivate && !own.hasPartner;
        int xp = counts && hasPlayed ? own.xp + *change.data.matches->xp.find(won ? "win" : "loss") : 0;
        if (Booster::isOn(change, own.uid)) xp *= 2;
        auto place = Accounts::statsOf({own.uid}) / "m";
        auto before = change.read<MultiplayerStats_Node>(place), stats = before;
        // A match that counts for nothing costs nothing, but nobody saves his fee by leaving what he has
        // played.
        bool isUndone = !isPaid && (isPrivate || !hasPlayed) && !(isOut && hasPlayed);
        if (won || isUndone) stats.totalCoins += match.books.prize;
        if (!isPrivate) book(stats, won && hasPlayed, match.books.prize);
        if (counts && (hasPlayed || !won)) bookProgress(stats, won, xp, change.data.configured->XpMap);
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
                               .coins = won && isPaid ? match.books.prize : 0,
                               .metPeople = metPeople(match, player)});
        if (won && isPaid && hasPlayed && !isPrivate) countForRaces(match, own);
        tellOfEnd(match, player, won);

        auto number = std::to_string(player + 1), ofFour = four ? number : "";
        result["l" + number] = stats.level;
        result["E" + number] = Leagues::coinsOf(change, own.uid);
        if (isOut) result["t" + ofFour] = 1;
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
