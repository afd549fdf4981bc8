#pragma once

#include "records/Users_Node.h"
#include "records/WinnerNode.h"

/// A player's progress: the level, and the experience collected since that level was reached.
struct Progress {
    int level = 0, xp = 0;

    bool operator==(const Progress&) const = default;
};

/// The outcome of an online match, as the result screen shows it to one of its players.
struct OnlineOutcome {
    struct Side {
        std::vector<int> seats;     ///< one or two seats; the local player's is first
        std::vector<int> leftSeats; ///< seats whose player has left or lost all hearts
        /// Matches in a row that the player in `seats[0]` has won, including this one. For a loser, the
        /// streak that this match has ended.
        int streak = 0;

        bool hasLeft() const { return leftSeats.size() == seats.size(); }
    };
    Side winners, losers;
    bool hasWon = false; ///< the local player is among the winners
    /// True if the match began in a private room, or if the local player came with a friend as a pair. Such a
    /// match brings no experience, and its result screen offers no rematch.
    bool isPrivate = false;
    /// True if the local player and a friend searched for two opponents as a pair. Such a match brings gifts,
    /// although `isPrivate` is true, too.
    bool isOfPair = false;
    bool isBetweenFriends() const { return isPrivate && !isOfPair; }

    int winAmount = 0; ///< coins for each winner; 0 if they have reached the limit for a day
    int winXP = 0;     ///< experience from the win, for the local player; in a match of two, for the winner
    std::string chest; ///< "p", "e", "m" or "gm"; empty if the local player gets no chest

    // The local player's progress before and after the match. The level is 0 if the match's records don't
    // contain it.
    Progress progressBefore, progressAfter;
};

/// Computes the outcome for the player in `ownSeat`. `winnerSeat` is -1 if the match has no winner.
/// `privateType` is 1 if the player came from a private room or as a pair with a friend.
OnlineOutcome onlineOutcome(const WinnerNode& winner, const Users_Node& users, int ownSeat, int winnerSeat,
                            bool fourSeats, int privateType);
