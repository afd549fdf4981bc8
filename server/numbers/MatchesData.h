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
    int64_t wonCoins = 0; ///< that a player can win in a day from those who hadn't more before it

    template <class Me>
    static inline const Field<Me> fields[] = {{"protocol", &Me::protocol},
                                              {"joinSeconds", &Me::joinSeconds},
                                              {"friendsJoinSeconds", &Me::friendsJoinSeconds},
                                              {"xp", &Me::xp},
                                              {"wonCoins", &Me::wonCoins}};
};
