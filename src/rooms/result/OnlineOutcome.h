#pragma once

#include "shared/records/Users_Node.h"
#include "shared/records/WinnerNode.h"

/// How an online match has ended, as its result shows it to one of its players.
struct OnlineOutcome {
    struct Side {
        std::vector<int> seats; ///< one or two; that of this device first
        std::vector<int> left;  ///< those whose player has left or lost all hearts
        /// Matches that the player of the first one has won in a row: with this one, or until this one. 0
        /// after a private match, which doesn't count.
        int streak = 0;
    };
    Side winners, losers;
    bool hasWon = false; ///< who sits at this device is among the winners
    /// From a private room, or played by a pair of friends: there is no experience, and no other match like
    /// it.
    bool isPrivate = false;

    int winAmount = 0; ///< coins for each winner
    // What the win brings to who sits at this device, and what he had before.
    int winXP = 0, levelXp = 0, winnerLevel = 0;
};

/// `winnerSeat` is -1 where the record names none: then nobody at this device has won. `privateType` is 1 for
/// a pair of friends.
OnlineOutcome onlineOutcome(const WinnerNode& winner, const Users_Node& users, int ownSeat, int winnerSeat,
                            bool fourSeats, int privateType);
