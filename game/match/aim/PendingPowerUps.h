#pragma once

#include <cstdint>

/// Power aims that were used in online matches, but that the server hasn't charged yet.
namespace PendingPowerUps {

/// Marks a free power aim, which has no position in the price list.
constexpr int Free = -1;

/// Asks the server to charge the player for one power aim, exactly once. `position` is the power aim's
/// position in the price list.
void ApplyPowerUp(int position);

/// Price in gems of all power aims that the server hasn't charged yet.
int64_t PendingGems();
int freeCount();

/// Returns the price in gems at a position in the price list. The last price also applies to all later
/// positions.
int NextGemsCharge(int position);

} // namespace PendingPowerUps
