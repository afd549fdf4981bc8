#pragma once

#include "platform/Record.h"

/// Online statistics and balances. Only the server writes them.
struct MultiplayerStats_Node {
    std::string levelUp; ///< level reached at the last level-up, as text
    int level = 0;
    int xp = 0;
    long long totalWinAmount = 0; ///< coins won online
    long long totalCoins = 0;
    int totalPlayed = 0; ///< -1: never loaded from the server
    int totalWon = 0;
    int streak = 0;
    int bestStreak = 0;
    long long totalGems = 0;
    int PowerAim = 0;  ///< free power aims for online matches
    std::string Ranks; ///< ranks, as shown on player cards

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"lu", &Me::levelUp},    {"l", &Me::level},       {"x", &Me::xp},        {"t", &Me::totalWinAmount},
        {"c", &Me::totalCoins},  {"p", &Me::totalPlayed}, {"w", &Me::totalWon},  {"s", &Me::streak},
        {"bs", &Me::bestStreak}, {"u", &Me::totalGems},   {"pa", &Me::PowerAim}, {"lt", &Me::Ranks},
    };
    bool operator==(const MultiplayerStats_Node&) const = default;
};
