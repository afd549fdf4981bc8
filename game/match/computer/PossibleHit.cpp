#include "match/computer/PossibleHit.h"

#include "match/computer/SeatView.h"
#include "shared/CommonUtill.h"

/// Rates how well the pocket suits the token's position. For example, a token near the seat's own edge should
/// go into a near pocket.
float PossibleHit::pocketAffinity(int seat) const {
    constexpr float EdgeZone = 1.55f;
    constexpr float Unsuited = 0.01f, OtherSide = 0.5f, SameSide = 0.75f;
    SeatView view(seat);
    // Pockets as the seat sees them: 0 far left, 1 far right, 2 near right, 3 near left.
    bool isNearPocket = pocketId >= 2, isLeftPocket = pocketId == 0 || pocketId == 3;
    bool isNearToken = view.depth(coinPosition) > EdgeZone;
    if (isNearToken != isNearPocket) return Unsuited;
    float side = view.offsetRight(coinPosition);
    bool isSameSide = isLeftPocket ? side < 0 : side > 0;
    return isSameSide ? SameSide : OtherSide;
}

float PossibleHit::selectionCoefficient(int seat) const {
    float straightness = 1.5f - cutAngle / 60;   // 0 at 90 degrees
    if (straightness == 0) straightness = 0.01f; // otherwise, the other values wouldn't count
    float reboundFactor = rebound ? 0.9f : 1;
    return reboundFactor * straightness / (distanceToHit * distanceToPocket * (1 - pocketAffinity(seat)));
}

float PossibleHit::pull() const {
    constexpr float MaxDistance = 5, WeakestPull = 0.65f, StrongestPull = 1.8f;
    if (rebound) return StrongestPull * pullFactor; // `pullFactor` is above 1 for a weak striker
    // `pathLength` is a weighted mean of both distances. The weight of the larger one grows with its length.
    auto [near, far] = std::minmax(distanceToHit, distanceToPocket);
    float weight = std::clamp(far / MaxDistance, 0.f, 1.f);
    float pathLength = std::clamp(weight * far + (1 - weight) * near, 0.f, MaxDistance);
    return CommonUtill::Map(pathLength, 0, MaxDistance, WeakestPull, StrongestPull) * pullFactor;
}
