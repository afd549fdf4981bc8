#pragma once

#include <cstdint>

/// Power aims used in online matches that the server hasn't charged yet. Until then, they are subtracted from
/// the player's gems or free power aims. Each use is stored as its position in the price list.
namespace PendingPowerUps {

/// Stands for a free use, which has no position in the price list.
constexpr int Free = -1;

/// Asks the server to charge one use. The server charges it exactly once.
void ApplyPowerUp(int position);

/// Gems for all uses that the server hasn't charged yet.
int64_t PendingGems();
int freeOnes();

/// Returns the price at a position in the price list. Beyond the end of the list, the last price applies.
/// `Free` costs nothing.
int NextGemsCharge(int position);

} // namespace PendingPowerUps
