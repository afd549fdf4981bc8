#pragma once

#include <vector>

/// What comes in when over the result of an online match.
struct ResultShow {
    enum Moment {
        Sides,      ///< and the ways on
        Blow,       ///< between the two
        Crown,      ///< falls on the winners
        Names,      ///< and what was won
        Emoji,      ///< to say something about it
        Shine,      ///< over the winners
        Coins,      ///< fly to the player's own
        Savings,    ///< drop into the money box
        Chest,      ///< large, for a moment
        ChestRests, ///< beside the rest
        Experience, ///< flies to the level
        Growth,     ///< it counts there
        Streak,     ///< of the losers: it has ended
        End,
    };
    struct Cue {
        Moment what;
        double at; ///< seconds from the start
    };
    /// In their order. After a private match no experience is counted. A chest has its time before
    /// that.
    static std::vector<Cue> cues(bool hasWon, bool fourSeats, bool isPrivate, bool hasChest);
};
