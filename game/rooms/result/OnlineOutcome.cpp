#include "rooms/result/OnlineOutcome.h"

bool OnlineOutcome::isBookedIn(const MultiplayerStats_Node& account) const {
    // `totalPlayed` doesn't count private matches. A private match that was won is recognised by the added
    // coins.
    return !atStart || account.totalPlayed > atStart->totalPlayed ||
           (isPrivate && account.totalCoins > atStart->totalCoins);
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
            side.left.push_back(seat);
    };
    // Goes around the board from the local player's seat. The seats belong to the two sides alternately.
    for (int place = 0, all = fourSeats ? 4 : 2; place < all; ++place)
        add((ownSeat + place * 4 / all) % 4, outcome.hasWon == (place % 2 == 0));

    auto own = keyOf(ownSeat);
    if (winner.isUnpaid[own]) outcome.winAmount = 0;
    if (auto& stats = users.player(int(own)).stats) outcome.atStart = stats->multiplayerStats;
    if (outcome.hasWon) outcome.chest = fourSeats ? winner.chests[own] : winner.chest;
    if (outcome.isPrivate) return outcome;
    if (outcome.hasWon || !fourSeats) outcome.winXP = winner.winXP[fourSeats ? own : 0];
    if (fourSeats) {
        outcome.before = {winner.winnerLevels[own], winner.levelXps[own]};
        outcome.after = {winner.level[own], winner.currentXP[own]};
    } else if (outcome.hasWon) { // in a match of two, the record has only the winner's experience
        outcome.before = {winner.winnerLevel, winner.levelXp};
        outcome.after = {winner.level[own], winner.currentXP[0]};
    } else if (outcome.atStart) {
        outcome.before = {outcome.atStart->level, outcome.atStart->xp};
    }
    return outcome;
}
