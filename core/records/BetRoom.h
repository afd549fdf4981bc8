#pragma once

#include "platform/Record.h"

/// One tier of the bet table: the entry fee, the prize and the number of tokens of an online match.
struct BetRoom {
    int id = 0;              ///< bet id
    long long fee = 0;       ///< entry fee in coins
    int rakePercent = 0;     ///< percentage of both entry fees that isn't paid out as the prize
    int tokensPerColour = 0; ///< number of tokens of each colour, 6 or 9
    std::string name;
    int img = 0;

    /// Returns the number of coins that the winner gets.
    long long prize() const { return 2 * fee - 2 * fee * rakePercent / 100; }
    /// True if the entry fee is at most a third of the player's coins (`purse`).
    bool suits(long long purse) const { return fee <= purse / 3; }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"i", &Me::id},
        {"a", &Me::fee},
        {"d", &Me::rakePercent},
        {"t", &Me::tokensPerColour},
        {"n", &Me::name, WhenEmpty::LeftOut},
        {"img", &Me::img},
    };
};

/// The bet table, stored as a JSON array. The tiers have the same order as on the screen. They aren't sorted
/// by id.
using Bets = std::vector<BetRoom>;

/// Returns the tier with this bet id, or null.
const BetRoom* findBet(const Bets& bets, int id);
