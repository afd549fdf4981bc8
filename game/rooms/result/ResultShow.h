#pragma once

#include <vector>

/// The schedule of the animation on the result screen of an online match.
struct ResultShow {
    enum Moment {
        Sides,      ///< both sides and the buttons appear
        Blow,       ///< the two sides clash
        Crown,      ///< the crown falls on the winners
        Names,      ///< names and prizes appear
        Emoji,      ///< the emoji to send appear
        Shine,      ///< a shine runs over the winners
        Coins,      ///< the prize flies to the player's coins
        Savings,    ///< coins drop into the money box
        Chest,      ///< the chest is shown large
        ChestRests, ///< the chest moves beside the other gifts
        Experience, ///< the experience flies to the level
        Growth,     ///< the experience is counted
        Streak,     ///< the losers' winning streak ends
        End,
    };
    struct Step {
        Moment moment;
        double time; ///< seconds from the start of the animation
    };
    /// Returns the steps of the animation, ordered by time. After a private match, there are no steps for
    /// experience and winning streaks.
    static std::vector<Step> schedule(bool hasWon, bool fourSeats, bool isPrivate, bool hasChest);
};
