#pragma once

#include <cstdint>

/// Power aims that were used in online matches, but that the server hasn't charged yet. Until it does, the
/// device subtracts them from the player's gems or free power aims. Each use is stored as its position in the
/// price list.
namespace PendingPowerUps {

/// Replaces the position in the price list if the power aim was free.
constexpr int Free = -1;

/// Asks the server to charge one power aim, at this position in the price list. The server charges it exactly
/// once.
void ApplyPowerUp(int position);

/// Price in gems of all power aims that the server hasn't charged yet.
int64_t PendingGems();
int freeOnes();

/// Returns the price at a position in the price list. Beyond the end of the list, the last price applies.
/// `Free` costs nothing.
int NextGemsCharge(int position);

} // namespace PendingPowerUps
