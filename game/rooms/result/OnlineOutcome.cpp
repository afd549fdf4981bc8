#include "rooms/result/OnlineOutcome.h"

OnlineOutcome onlineOutcome(const WinnerNode& winner, const Users_Node& users, int ownSeat, int winnerSeat,
                            bool fourSeats, int privateType) {
    OnlineOutcome outcome{.winAmount = winner.winAmount[0]};
    // In a match of four, partners have the seats 0 and 2, or 1 and 3.
    bool isWinnerOnOwnSide = fourSeats ? winnerSeat % 2 == ownSeat % 2 : winnerSeat == ownSeat;
    outcome.hasWon = winnerSeat >= 0 && isWinnerOnOwnSide;

    bool isFromPrivateRoom = users.isPrivateMatch == 1;
    outcome.isPrivate = isFromPrivateRoom || privateType == 1;
    outcome.isOfPair = outcome.isPrivate && !isFromPrivateRoom;

    // A match of two has the seats 0 and 2, but its records have the entries 0 and 1.
    auto entryOf = [fourSeats](int seat) { return size_t(fourSeats ? seat : seat / 2); };
    auto addSeat = [&](int seat, bool hasWon) {
        auto& side = hasWon ? outcome.winners : outcome.losers;
        auto& stats = users.player(int(entryOf(seat))).stats;
        if (side.seats.empty() && !outcome.isPrivate) {
            int streakBefore = stats ? stats->multiplayerStats.streak : 0;
            side.streak = hasWon ? streakBefore + 1 : streakBefore;
        }
        side.seats.push_back(seat);
        // In a match of two, only the loser can have left.
        bool hasLeft = fourSeats ? winner.hasLeft[entryOf(seat)] == 1 : !hasWon && winner.opponentLeft == 1;
        if (hasLeft) side.leftSeats.push_back(seat);
    };
    // Goes around the board from the local player's seat. The seats belong to the two sides alternately.
    int seatCount = fourSeats ? 4 : 2, seatDistance = 4 / seatCount;
    for (int step = 0; step < seatCount; ++step) {
        bool isOwnSide = step % 2 == 0;
        addSeat((ownSeat + step * seatDistance) % 4, isOwnSide == outcome.hasWon);
    }

    auto ownEntry = entryOf(ownSeat);
    if (winner.isUnpaid[ownEntry]) outcome.winAmount = 0;
    if (outcome.hasWon) outcome.chest = fourSeats ? winner.chests[ownEntry] : winner.chest;
    if (outcome.isPrivate) return outcome; // such a match brings no experience
    // In a match of two, the record has only the winner's experience, as its first entry.
    if (outcome.hasWon || !fourSeats) outcome.winXP = winner.winXP[fourSeats ? ownEntry : 0];
    if (fourSeats) {
        outcome.progressBefore = {winner.winnerLevels[ownEntry], winner.levelXps[ownEntry]};
        outcome.progressAfter = {winner.level[ownEntry], winner.currentXP[ownEntry]};
    } else if (outcome.hasWon) {
        outcome.progressBefore = {winner.winnerLevel, winner.levelXp};
        // The level is stored for each seat, but the experience only for the winner, as the first entry.
        outcome.progressAfter = {winner.level[ownEntry], winner.currentXP[0]};
    } else if (auto& statsBefore = users.player(int(ownEntry)).stats) {
        auto& online = statsBefore->multiplayerStats;
        outcome.progressBefore = {online.level, online.xp};
    }
    return outcome;
}
