#pragma once

#include "records/Users_Node.h"
#include "records/WinnerNode.h"

/// How far a player has come: a level, and the experience gathered since it was reached.
struct Standing {
    int level = 0, xp = 0;

    bool operator==(const Standing&) const = default;
};

/// How an online match has ended, as its result shows it to one of its players.
struct OnlineOutcome {
    struct Side {
        std::vector<int> seats; ///< one or two; that of this device first
        std::vector<int> left;  ///< those whose player has left or lost all hearts
        /// Matches that the player of the first one has won in a row: with this one, or until this one. 0
        /// after a private match, which doesn't count.
        int streak = 0;

        /// The match ended because nobody of them was left.
        bool hasLeft() const { return left.size() == seats.size(); }
    };
    Side winners, losers;
    bool hasWon = false; ///< who sits at this device is among the winners
    /// From a private room, or played by a pair of friends: there is no experience, and no other match like
    /// it.
    bool isPrivate = false;
    /// A pair of friends has met two others: that brings gifts all the same.
    bool isOfPair = false;

    int winAmount = 0; ///< coins for each winner; 0 where they have won enough for a day
    int winXP = 0;     ///< experience that the win brings to who sits at this device, or of two to the winner
    std::string chest; ///< "p", "e", "m" or "gm", where it brings him one

    // The player at this device, as far as the records tell: not where the level is 0.
    Standing before, after;
    /// His statistics from the start of the match, when the entry fee was paid.
    std::optional<MultiplayerStats_Node> atStart;

    /// The account's statistics have this match in them. They may come later than the result.
    bool isBookedIn(const MultiplayerStats_Node& account) const;
};

/// `winnerSeat` is -1 where the record names none: then nobody at this device has won. `privateType` is 1 for
/// a pair of friends.
OnlineOutcome onlineOutcome(const WinnerNode& winner, const Users_Node& users, int ownSeat, int winnerSeat,
                            bool fourSeats, int privateType);
