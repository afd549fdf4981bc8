#pragma once

#include "platform/Object.h"

#include <cstdint>
#include <vector>

/// Power aims used in online matches that the server has not confirmed yet. It charges them; until it has,
/// they count against the player's gems.
///
/// One list for the whole game, stored with each change. An entry is the use's position on the ladder of
/// prices.
class PendingPowerUps : public Object {
public:
    /// In place of a position: the player had a free one.
    static constexpr int Free = -1;

    PendingPowerUps();

    /// Lists a use and reports it to the server.
    void add(int position);
    /// Reports again what got no answer, in this run or the last.
    void report();

    /// Gems that the listed uses cost.
    int64_t PendingGems() const;
    int freeOnes() const;

    /// The price at a position: the last one from the ladder's end on, nothing for `Free`.
    static int NextGemsCharge(int position);

private:
    void FirePowerUp_Event(int position);
    void answered(int position, bool isCharged);

    /// Those whose answer is on its way.
    std::vector<int> reported;
};
