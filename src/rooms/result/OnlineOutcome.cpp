/*
 * Turns the record of a finished online match into what one device's result screen needs. It first
 * settles whether this device's side has won, then hands the seats round the board to the two
 * sides in turn, and last adds experience and level, which stay 0 for a loser.
 */
#include "rooms/result/OnlineOutcome.h"

OnlineOutcome onlineOutcome(const WinnerNode& winner, const Users_Node& users, int ownSeat, int winnerSeat,
                            bool fourSeats, int privateType) {
    OnlineOutcome outcome{.winAmount = winner.winAmount[0]};
    outcome.hasWon = winnerSeat >= 0 && (fourSeats ? winnerSeat % 2 == ownSeat % 2 : winnerSeat == ownSeat);

    outcome.isPrivate = users.isPrivateMatch == 1 || privateType == 1;

    // With two players the seats lie opposite, so seats 0 and 2 become keys 0 and 1. With four,
    // the seat is the key.
    auto keyOf = [fourSeats](int seat) { return size_t(fourSeats ? seat : seat / 2); };
    auto add = [&](int seat, bool hasWon) {
        auto& side = hasWon ? outcome.winners : outcome.losers;
        auto& stats = users.player(int(keyOf(seat))).stats;
        // Only the first seat of a side sets its streak; a player without stats counts from 0.
        if (side.seats.empty() && !outcome.isPrivate)
            side.streak = (stats ? stats->multiplayerStats.streak : 0) + hasWon;
        side.seats.push_back(seat);
        if (fourSeats ? winner.Left[keyOf(seat)] == 1 : !hasWon && winner.t == 1) side.left.push_back(seat);
    };
    // The two sides take turns round the board.
    for (int place = 0, all = fourSeats ? 4 : 2; place < all; ++place)
        add((ownSeat + place * 4 / all) % 4, outcome.hasWon == (place % 2 == 0));

    if (!outcome.hasWon) return outcome;
    auto own = keyOf(ownSeat);
    if (!outcome.isPrivate) outcome.winXP = winner.winXP[fourSeats ? own : 0];
    outcome.levelXp = fourSeats ? winner.levelXps[own] : winner.levelXp;
    outcome.winnerLevel = fourSeats ? winner.winnerLevels[own] : winner.winnerLevel;
    return outcome;
}
