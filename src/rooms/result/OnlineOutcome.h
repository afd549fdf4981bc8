#pragma once

#include "shared/records/Users_Node.h"
#include "shared/records/WinnerNode.h"

/// How an online match has ended, as its result shows it to one of its players.
struct OnlineOutcome {
    struct Player {
        int seat = 0;
        int key = 0;          ///< of the seat in the records, counted from 0
        bool hasLeft = false; ///< or has lost all hearts
        // As the users record had them when the match began.
        std::string name, avatarid, countryid;
        int level = 0;
    };
    struct Side {
        std::vector<Player> players; ///< one or two; who sits at this device first
        /// Matches that the first of them has won in a row: with this one, or until this one. 0 after a
        /// private match, which doesn't count.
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
/// a pair of friends. An empty users record leaves the players without names.
OnlineOutcome onlineOutcome(const WinnerNode& winner, const Users_Node& users, int ownSeat, int winnerSeat,
                            bool fourSeats, int privateType);
