#include "rooms/result/OnlineOutcome.h"

bool OnlineOutcome::isIncludedIn(const MultiplayerStats_Node& account) const {
    // `totalPlayed` doesn't count private matches. A private match that was won is recognised by the added
    // coins.
    return !startStats || account.totalPlayed > startStats->totalPlayed ||
           (isPrivate && account.totalCoins > startStats->totalCoins);
}

OnlineOutcome onlineOutcome(const WinnerNode& winner, const Users_Node& users, int ownSeat, int winnerSeat,
                            bool fourSeats, int privateType) {
    OnlineOutcome outcome{.winAmount = winner.winAmount[0]};
    outcome.hasWon = winnerSeat >= 0 && (fourSeats ? winnerSeat % 2 == ownSeat % 2 : winnerSeat == ownSeat);

    outcome.isPrivate = users.isPrivateMatch == 1 || privateType == 1;
    outcome.isOfPair = outcome.isPrivate && users.isPrivateMatch != 1;

    auto keyOf = [fourSeats](int seat) { return size_t(fourSeats ? seat : seat / 2); };
    auto add = [&](int seat, bool hasWon) {
        auto& side = hasWon ? outcome.winners : outcome.losers;
        auto& stats = users.player(int(keyOf(seat))).stats;
        if (side.seats.empty() && !outcome.isPrivate)
            side.streak = (stats ? stats->multiplayerStats.streak : 0) + hasWon;
        side.seats.push_back(seat);
        if (fourSeats ? winner.hasLeft[keyOf(seat)] == 1 : !hasWon && winner.opponentLeft == 1)
            side.leftSeats.push_back(seat);
    };
    // Goes around the board from the local player's seat. The seats belong to the two sides alternately.
    for (int step = 0, seatCount = fourSeats ? 4 : 2; step < seatCount; ++step)
        add((ownSeat + step * 4 / seatCount) % 4, outcome.hasWon == (step % 2 == 0));

    auto ownKey = keyOf(ownSeat);
    if (winner.isUnpaid[ownKey]) outcome.winAmount = 0;
    if (auto& stats = users.player(int(ownKey)).stats) outcome.startStats = stats->multiplayerStats;
    if (outcome.hasWon) outcome.chest = fourSeats ? winner.chests[ownKey] : winner.chest;
    if (outcome.isPrivate) return outcome;
    if (outcome.hasWon || !fourSeats) outcome.winXP = winner.winXP[fourSeats ? ownKey : 0];
    if (fourSeats) {
        outcome.progressBefore = {winner.winnerLevels[ownKey], winner.levelXps[ownKey]};
        outcome.progressAfter = {winner.level[ownKey], winner.currentXP[ownKey]};
    } else if (outcome.hasWon) { // in a match of two, the record has only the winner's experience
        outcome.progressBefore = {winner.winnerLevel, winner.levelXp};
        outcome.progressAfter = {winner.level[ownKey], winner.currentXP[0]};
    } else if (outcome.startStats) {
        outcome.progressBefore = {outcome.startStats->level, outcome.startStats->xp};
    }
    return outcome;
}
