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

/// Keys in the result of a match: the seat letter of the winner, and their prize.
constexpr const char *WinnerKey = "w1", *WinnerCoinsKey = "c1";

/// Adds the result of a match to a player's statistics.
void addResult(MultiplayerStats_Node& stats, bool won, int64_t prize) {
    ++stats.totalPlayed;
    stats.totalWon += won;
    if (won) stats.totalWinAmount += prize;
}

bool areOnSameSide(int player, int other) { return (player - other) % 2 == 0; }

bool isWonByShot(const Match& match, int winner) {
    auto& lastShot = match.data.shot;
    bool hasDecided = lastShot && lastShot->winner >= 0;
    return hasDecided && areOnSameSide(lastShot->winner, winner);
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
    // "wonCoins" counts the prizes that a player has won today, minus the fees that they have paid.
    auto winnerPath = Rewards::pathOf({data.players[size_t(winner)].uid}) / "wonCoins";
    auto loserPath = Rewards::pathOf({loser}) / "wonCoins";
    auto wonByWinner = change.read<Days::Count>(winnerPath), wonByLoser = change.read<Days::Count>(loserPath);
    wonByWinner.add(today, data.prize - data.fee); // only stored if the winner stays within the limit
    auto limit = change.data.matches->wonCoins;
    if (wonByWinner.count > limit) {
        auto loserCoins = change.read<int64_t>(Rewards::balancesOf({loser}) / Accounts::Coins);
        // The loser has already paid the fee of this match, but "wonCoins" doesn't include the fee yet.
        auto loserCoinsBeforeToday = loserCoins + data.fee - wonByLoser.countOn(today);
        return loserCoinsBeforeToday > limit ? data.prize : 0;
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
        payout.hasWon = areOnSameSide(player, winner) && !match.hasLeft(player);
        if (payout.hasWon) payout.prize = awardPrize(match, player);
    }
    bool hasPrize = std::ranges::any_of(payouts, &Payout::prize);
    for (size_t player = 0; player < payouts.size(); ++player) {
        // The previous player is an opponent.
        auto &payout = payouts[player], &opponent = payouts[(player + 3) % payouts.size()];
        // In a private match, a loser gets the fee back if the opponent has reached the daily limit for
        // prizes, or if no player gets a prize.
        bool isOpponentUnpaid = !hasPrize || (opponent.hasWon && !opponent.prize);
        bool isRefunded = match.data.kind.isPrivate && !match.hasLeft(int(player)) && isOpponentUnpaid;
        // A winner without a prize has reached the daily limit, and gets only the fee back.
        bool getsFeeBack = !payout.prize && (payout.hasWon || isRefunded);
        payout.coins = getsFeeBack ? match.data.fee : payout.prize;
    }
    return payouts;
}

/// Adds the experience from a match, and updates the winning streak and the level. `xpOfLevels` has the
/// experience that each level needs.
void addProgress(MultiplayerStats_Node& stats, bool won, int xp, const TextMap<int>& xpOfLevels) {
    stats.streak = won ? stats.streak + 1 : 0;
    stats.bestStreak = std::max(stats.bestStreak, stats.streak);
    stats.xp += xp;
    while (auto* needed = xpOfLevels.find(std::to_string(stats.level + 1))) {
        if (stats.xp < *needed) break;
        stats.xp -= *needed;
        ++stats.level;
        stats.levelUp = std::to_string(stats.level);
    }
}

/// Counts the win for leagues and leaderboards. Wins over a player at the same address don't count, because
/// that player may lose on purpose. Wins of automatic players don't count either.
void countForRankings(const Match& match, int player) {
    auto& change = match.change;
    auto& winner = match.data.players[size_t(player)];
    if (Accounts::isAutomatic(change, winner.uid)) return;
    size_t firstOpponent = size_t(player + 1) % 2; // the other opponent, if any, is two players later
    for (size_t loser = firstOpponent; loser < match.data.players.size(); loser += 2) {
        bool isAtSameAddress = match.data.players[loser].address == winner.address;
        if (isAtSameAddress && !winner.address.empty()) return;
    }
    Boards::addWin(change, winner.uid, match.data.prize);
    if (!match.data.kind.isGold) Leagues::addWin(change, winner.uid, match.data.prize, winner.searchStart);
}

/// Returns whether at least one of the other players is a person, not an automatic player.
bool metPeople(const Match& match, int player) {
    for (int other = 0; other < int(match.data.players.size()); ++other)
        if (other != player && !match.isAutomatic(other)) return true;
    return false;
}

/// Writes the match result to the player's status record. The result stays there until the player's client
/// has shown it, perhaps at its next start.
void announceResult(const Match& match, int player, const Payout& payout) {
    constexpr int Ended = 4;
    auto& uid = match.data.players[size_t(player)].uid;
    auto& change = match.change;
    auto status = Matches::statusOf(uid);
    // If the player has begun another match, the status is about that one.
    if (!Matches::isAnnouncedTo(match, uid)) return;
    int winner = payout.hasWon ? player : match.playerAfter(player); // the next player is an opponent
    change.set(status / Matches::MatchStateKey, Ended);
    change.set(status / Matches::ResultKey,
               {{WinnerKey, Match::keyOf(winner)}, {WinnerCoinsKey, payout.prize}});
}

/// What a match has changed for one player.
struct Progress {
    MultiplayerStats_Node statsBefore, stats;
    int xp = 0;        ///< experience points that the player has got for the match
    std::string chest; ///< kind of the chest that the player has won, or empty
};

/// Credits coins, experience and rewards to a player. If `hasPlayedEnough` is false, the player gets only
/// coins.
Progress creditPlayer(const Match& match, int player, const Payout& payout, bool hasPlayedEnough) {
    auto& change = match.change;
    auto& playerData = match.data.players[size_t(player)];
    auto& uid = playerData.uid;
    // Players gain experience and streaks only in matches that they joined without friends.
    bool isPrivate = match.data.kind.isPrivate, countsForLevel = !isPrivate && !playerData.hasPartner;
    Progress progress;
    if (countsForLevel && hasPlayedEnough)
        // `playerData.xp` has the experience from single shots.
        progress.xp = playerData.xp + *change.data.matches->xp.find(payout.hasWon ? "win" : "loss");
    if (Booster::isOn(change, uid)) progress.xp *= 2;

    auto path = Rewards::balancesOf({uid});
    progress.statsBefore = progress.stats = change.read<MultiplayerStats_Node>(path);
    auto& stats = progress.stats;
    stats.totalCoins += payout.coins;
    if (!isPrivate) addResult(stats, payout.hasWon, payout.prize);
    if (countsForLevel) addProgress(stats, payout.hasWon, progress.xp, change.data.configured->XpMap);
    change.set(path, recordJson(stats));
    if (!hasPlayedEnough) return progress;

    if (!isPrivate) {
        if (payout.hasWon) progress.chest = Chests::win(change, uid, match.data.kind);
        // Puts a part of the fee into the player's piggy bank. The player can buy the coins in the bank.
        Piggy::fill(change, uid, match.data.fee, match.id());
    }
    if (!match.hasLeft(player))
        Tasks::countMatch(change, uid,
                          {.kind = match.data.kind,
                           .prize = match.data.prize,
                           .isWon = payout.hasWon,
                           .coins = payout.prize,
                           .metPeople = metPeople(match, player)});
    if (payout.prize && !isPrivate) countForRankings(match, player);
    return progress;
}

/// Adds a player to the match result, a `WinnerNode`. With two players, some members exist only once, so
/// their keys have no number.
void addToResult(Json& result, const Match& match, int player, const Payout& payout,
                 const Progress& progress) {
    bool isMatchOfFour = match.data.players.size() == 4;
    auto number = std::to_string(player + 1), suffix = isMatchOfFour ? number : "";
    result["l" + number] = progress.stats.level;
    result["E" + number] = Leagues::coinsOf(match.change, match.data.players[size_t(player)].uid);
    if (match.hasLeft(player)) result["t" + suffix] = 1;
    bool isOverDailyLimit = payout.hasWon && !payout.prize;
    if (isOverDailyLimit) result["n" + number] = 1;
    if (!progress.chest.empty()) result["chest" + suffix] = progress.chest;
    if (!isMatchOfFour && !payout.hasWon) return; // with two players, only the winner's experience is shown
    auto xpNumber = isMatchOfFour ? number : "1"; // with two players, the first entry is the winner's
    // Clients show how the match has changed the player's experience and level.
    result["lx" + suffix] = progress.statsBefore.xp;
    result["ll" + suffix] = progress.statsBefore.level;
    result["x" + xpNumber] = progress.xp;
    result["cx" + xpNumber] = progress.stats.xp;
}

} // namespace

void Matches::finish(Match& match, TokensFinalPosition board, int winner) {
    // If the winner has left, their partner represents the winning side. The partner is two players later.
    while (match.hasLeft(winner)) winner = match.playerAfter(match.playerAfter(winner));
    bool isDecidedByShot = isWonByShot(match, winner); // read first, because `publish` deletes the shot
    board.shooter.clear();                             // no further turn begins
    match.publish(std::move(board));

    auto payouts = payoutsOf(match, winner);
    auto highestPrize = std::ranges::max(payouts, {}, &Payout::prize).prize;
    Json result = {{WinnerKey, Match::keyOf(winner)}, {WinnerCoinsKey, highestPrize}};
    for (int player = 0; player < int(match.data.players.size()); ++player) {
        auto& payout = payouts[size_t(player)];
        bool hasPlayedEnough = isDecidedByShot || match.hasPlayedEnough(player);
        // Rewards are stored before the match result, so that clients already have them when they show the
        // result.
        auto progress = creditPlayer(match, player, payout, hasPlayedEnough);
        announceResult(match, player, payout);
        addToResult(result, match, player, payout, progress);
    }
    match.change.set(match.node / Node::OTHERS / Node::WINNERS, std::move(result));
    match.end(Match::Over);
}
