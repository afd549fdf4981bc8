#pragma once

#include "platform/Record.h"

/// match.json: settings of online matches.
struct MatchesData {
    int protocol = -1; ///< protocol for turns: 1, or 0 for the older one
    /// How long a match waits for its players to join. Clients first show the opponents for about five
    /// seconds, and join after that.
    int joinSeconds = 0, friendsJoinSeconds = 0;
    /// Experience points for a "win", a "loss", and the events "b" to "e" of a match, which are explained at
    /// `Decide::FireXpEvent`.
    TextMap<int> xp;
    int64_t wonCoins = 0; ///< daily limit for coins won from players who didn't have more than this

    template <class Me>
    static inline const Field<Me> fields[] = {{"protocol", &Me::protocol},
                                              {"joinSeconds", &Me::joinSeconds},
                                              {"friendsJoinSeconds", &Me::friendsJoinSeconds},
                                              {"xp", &Me::xp},
                                              {"wonCoins", &Me::wonCoins}};
};
