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

/// Whether the match says anything of its players: it was won at the board, or both sides have come to play.
bool isPlayed(const Match& match, int winner) {
    constexpr int Enough = 3;
    return isWonAtBoard(match, winner) ||
           std::min(match.shotsOf(winner), match.shotsOf(match.playerAfter(winner))) >= Enough;
}

/// Some shots and a farewell are a quick way to hand coins over. Whoever has played in earnest can lose one
/// match a day like that; what a newcomer loses so, or somebody who makes it a habit, is won without much
/// ado.
bool isGivenAway(Match& match, int winner) {
    constexpr int Newcomer = 5;
    if (isWonAtBoard(match, winner)) return false;
    auto& change = match.change;
    auto today = Days::today(change, "UTC", {});
    bool isGiven = false;
    for (size_t loser = size_t(winner + 1) % 2; loser < match.books.players.size(); loser += 2) {
        auto& uid = match.books.players[loser].uid;
        auto place = Rewards::bookOf({uid}) / "givenUp";
        auto before = change.read<Days::Count>(place);
        isGiven = isGiven || before.on(today) > 0 ||
                  change.read<MultiplayerStats_Node>(Accounts::statsOf({uid}) / "m").totalPlayed < Newcomer;
        before.add(today);
        change.set(place, recordJson(before));
    }
    return isGiven;
}

/// Books what players win without much ado. Says whether all of them may, today.
bool bookEasyCoins(Match& match, int winner) {
    auto& change = match.change;
    return change.attempt([&] {
        auto today = Days::today(change, "UTC", {});
        int64_t gain = match.books.prize - match.books.fee, most = change.data.matches->easyCoins;
        for (size_t player = size_t(winner) % 2; player < match.books.players.size(); player += 2) {
            if (match.isOut(int(player))) continue;
            auto place = Rewards::bookOf({match.books.players[player].uid}) / "easyCoins";
            auto won = change.read<Days::Count>(place);
            if (won.on(today) && won.on(today) + gain > most) throw Refusal("that is enough for today");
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
    bool isEasy = isPrivate || !hasPlayed || isGivenAway(match, winner);
    bool isUndone = isEasy && !bookEasyCoins(match, winner);
    if (isUndone) match.books.prize = match.books.fee; // and all get that back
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
                               .coins = won && !isUndone ? match.books.prize : 0,
                               .metPeople = metPeople(match, player)});
        if (won && !isEasy) countForRaces(match, own);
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
