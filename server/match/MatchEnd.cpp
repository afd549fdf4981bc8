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
void addResult(MultiplayerStats_Node& stats, bool won, int64_t prize) {
    ++stats.totalPlayed;
    stats.totalWon += won;
    if (won) stats.totalWinAmount += prize;
}

bool isWonByShot(const Match& match, int winner) {
    auto& last = match.data.shot;
    return last && last->winner >= 0 && (last->winner - winner) % 2 == 0;
}

/// Returns the prize for the winner, or 0 if they have already won too many coins today. Without this limit,
/// players could win coins from accounts that they have created themselves.
///
/// The limit doesn't apply if the loser was rich before today's matches, so that rich friends can play all
/// evening.
int64_t awardPrize(Match& match, int winner) {
    auto& change = match.change;
    auto& data = match.data;
    auto& loser = data.players[size_t(match.playerAfter(winner))].uid;
    auto today = Days::today(change, "UTC", {});
    auto winnerPath = Rewards::pathOf({data.players[size_t(winner)].uid}) / "wonCoins";
    auto loserPath = Rewards::pathOf({loser}) / "wonCoins";
    auto wonByWinner = change.read<Days::Count>(winnerPath), wonByLoser = change.read<Days::Count>(loserPath);
    wonByWinner.add(today, data.prize - data.fee);
    if (auto limit = change.data.matches->wonCoins; wonByWinner.count > limit) {
        auto loserCoins = change.read<int64_t>(Accounts::statsOf({loser}) / "m" / Accounts::Coins);
        return loserCoins + data.fee - wonByLoser.on(today) > limit ? data.prize : 0;
    }
    wonByLoser.add(today, -data.fee);
    change.set(winnerPath, recordJson(wonByWinner));
    change.set(loserPath, recordJson(wonByLoser));
    return data.prize;
}

struct Payout {
    bool hasWon = false;
    int64_t prize = 0, coins = 0; ///< the coins that the player gets: the prize, or the returned fee
};

/// Returns what each player gets from the match. Players who have left lose their fee, even if their partner
/// wins. Winners who have stayed get the prize even after a very short match, up to the daily limit.
std::vector<Payout> payoutsOf(Match& match, int winner) {
    std::vector<Payout> payouts(match.data.players.size());
    for (int player = 0; player < int(payouts.size()); ++player) {
        auto& payout = payouts[size_t(player)];
        payout.hasWon = (player - winner) % 2 == 0 && !match.hasLeft(player);
        if (payout.hasWon) payout.prize = awardPrize(match, player);
    }
    bool isPaid = std::ranges::any_of(payouts, &Payout::prize);
    for (size_t player = 0; player < payouts.size(); ++player) {
        // `opponent` is an opponent, who gets this player's fee if the player loses. In a private match, the
        // player gets the fee back if `opponent` has reached the daily limit for prizes.
        auto &payout = payouts[player], &opponent = payouts[(player + 3) % payouts.size()];
        bool isRefunded = match.data.kind.isPrivate && !match.hasLeft(int(player)) &&
                          (!isPaid || (opponent.hasWon && !opponent.prize));
        payout.coins = !payout.prize && (payout.hasWon || isRefunded) ? match.data.fee : payout.prize;
    }
    return payouts;
}

/// Adds experience and updates the winning streak. Matches that a player joined with a friend don't count.
void addProgress(MultiplayerStats_Node& stats, bool won, int xp, const TextMap<int>& xpOfLevels) {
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
void countForRankings(const Match& match, int player) {
    auto& change = match.change;
    auto& winner = match.data.players[size_t(player)];
    if (Accounts::isAutomatic(change, winner.uid)) return;
    for (size_t loser = size_t(player + 1) % 2; loser < match.data.players.size(); loser += 2)
        if (!winner.address.empty() && match.data.players[loser].address == winner.address) return;
    Boards::win(change, winner.uid, match.data.prize);
    if (!match.data.kind.gold) Leagues::win(change, winner.uid, match.data.prize, winner.searchStart);
}

/// Returns whether at least one of the other players is a person, not an automatic player.
bool metPeople(const Match& match, int player) {
    for (int other = 0; other < int(match.data.players.size()); ++other)
        if (other != player && !match.isAutomatic(other)) return true;
    return false;
}

/// Writes the match result to the player's status record. The result stays there until the player's client
/// has shown it, perhaps at its next start.
void announceResult(const Match& match, int player, bool won, int64_t prize) {
    constexpr int Ended = 4;
    auto& uid = match.data.players[size_t(player)].uid;
    auto& change = match.change;
    auto status = Matches::statusOf(uid);
    if (!Matches::isAnnouncedTo(match, uid)) return;
    change.set(status / "gst", Ended);
    change.set(status / "gr",
               {{"w1", Match::keyOf(won ? player : match.playerAfter(player))}, {"c1", prize}});
}

} // namespace

void Matches::finish(Match& match, TokensFinalPosition board, int winner) {
    auto& change = match.change;
    while (match.hasLeft(winner)) winner = match.playerAfter(match.playerAfter(winner));
    bool isPrivate = match.data.kind.isPrivate, isDecidedByShot = isWonByShot(match, winner);
    board.shooter.clear();
    match.publish(std::move(board));

    bool isMatchOfFour = match.data.players.size() == 4;
    auto payouts = payoutsOf(match, winner);
    Json result = {{"w1", Match::keyOf(winner)}, {"c1", std::ranges::max(payouts, {}, &Payout::prize).prize}};
    for (int player = 0; player < int(match.data.players.size()); ++player) {
        bool hasLeft = match.hasLeft(player),
             hasPlayedEnough = isDecidedByShot || match.hasPlayedEnough(player);
        auto [won, prize, coins] = payouts[size_t(player)];
        auto& playerData = match.data.players[size_t(player)];
        bool counts = !isPrivate && !playerData.hasPartner;
        int xp = counts && hasPlayedEnough
                     ? playerData.xp + *change.data.matches->xp.find(won ? "win" : "loss")
                     : 0;
        if (Booster::isOn(change, playerData.uid)) xp *= 2;
        auto path = Accounts::statsOf({playerData.uid}) / "m";
        auto oldStats = change.read<MultiplayerStats_Node>(path), stats = oldStats;
        stats.totalCoins += coins;
        if (!isPrivate) addResult(stats, won, prize);
        if (counts) addProgress(stats, won, xp, change.data.configured->XpMap);
        change.set(path, recordJson(stats));
        // The chest is stored before the match result, so that clients already have it when they show the
        // result.
        std::string chest;
        if (!isPrivate && hasPlayedEnough) {
            if (won) chest = Chests::win(change, playerData.uid, match.data.kind);
            Piggy::fill(change, playerData.uid, match.data.fee, match.node[2]);
        }
        if (hasPlayedEnough && !hasLeft)
            Tasks::countMatch(change, playerData.uid,
                              {.kind = match.data.kind,
                               .prize = match.data.prize,
                               .isWon = won,
                               .coins = prize,
                               .metPeople = metPeople(match, player)});
        if (prize && hasPlayedEnough && !isPrivate) countForRankings(match, player);
        announceResult(match, player, won, prize);

        auto number = std::to_string(player + 1), suffix = isMatchOfFour ? number : "";
        result["l" + number] = stats.level;
        result["E" + number] = Leagues::coinsOf(change, playerData.uid);
        if (hasLeft) result["t" + suffix] = 1;
        if (won && !prize) result["n" + number] = 1;
        if (!chest.empty()) result["chest" + suffix] = chest;
        if (!isMatchOfFour && !won) continue; // with two players, the record has only the winner's experience
        result["lx" + suffix] = oldStats.xp;
        result["ll" + suffix] = oldStats.level;
        result["x" + (isMatchOfFour ? number : "1")] = xp;
        result["cx" + (isMatchOfFour ? number : "1")] = stats.xp;
    }
    change.set(match.node / Node::OTHERS / Node::WINNERS, std::move(result));
    match.end(Match::Over);
}
