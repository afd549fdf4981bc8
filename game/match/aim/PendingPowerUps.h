#pragma once

#include <cstdint>

/// Power aims used in online matches. The server charges them; until it has, they count against what the
/// player has. A use is its position on the ladder of prices.
namespace PendingPowerUps {

/// In place of a position: the player had a free one.
constexpr int Free = -1;

/// Has the server charge a use, once.
void ApplyPowerUp(int position);

/// Gems that the uses cost which it has yet to charge.
int64_t PendingGems();
int freeOnes();

/// The price at a position: the last one from the ladder's end on, nothing for `Free`.
int NextGemsCharge(int position);

} // namespace PendingPowerUps
