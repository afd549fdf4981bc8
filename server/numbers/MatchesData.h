#pragma once

#include "platform/Record.h"

/// match.json: online matches.
struct MatchesData {
    int protocol = -1; ///< 1, or 0 for the older way of sending turns
    /// How long a match waits for its players. Their games show them to each other for about five seconds
    /// first.
    int joinSeconds = 0, friendsJoinSeconds = 0;
    /// Experience for a "win", a "loss", and what a seat has done in the match: "b" to "e".
    TextMap<int> xp;
    /// Coins that a player can win in a day: from friends, and from opponents who leave before they have
    /// played; from those who have won little yet, or leave while they aren't behind; from all others. One
    /// match of each kind counts whatever its bet is.
    int easyCoins = 0, youngCoins = 0, wonCoins = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"protocol", &Me::protocol},
                                              {"joinSeconds", &Me::joinSeconds},
                                              {"friendsJoinSeconds", &Me::friendsJoinSeconds},
                                              {"xp", &Me::xp},
                                              {"easyCoins", &Me::easyCoins},
                                              {"youngCoins", &Me::youngCoins},
                                              {"wonCoins", &Me::wonCoins}};
};
