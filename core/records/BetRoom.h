#pragma once

#include "platform/Record.h"

/// One tier of the bet table.
struct BetRoom {
    int i = 0;       ///< bet id
    long long a = 0; ///< entry fee in coins
    int d = 0;       ///< percent of both fees that the prize leaves out
    int t = 0;       ///< tokens of each colour, 6 or 9
    std::string n;
    int img = 0;

    /// Coins for the winner.
    long long prize() const { return 2 * a - 2 * a * d / 100; }
    /// It takes a third of that purse at most.
    bool suits(long long purse) const { return a <= purse / 3; }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"i", &Me::i},     {"a", &Me::a}, {"d", &Me::d}, {"t", &Me::t}, {"n", &Me::n, WhenEmpty::LeftOut},
        {"img", &Me::img},
    };
};

/// The bet table, stored as a JSON array. Its order is the order on screen; ids are not sorted.
using Bets = std::vector<BetRoom>;

/// The first tier with a bet id, or null.
const BetRoom* findBet(const Bets& bets, int id);
