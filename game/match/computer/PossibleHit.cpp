#include "match/computer/PossibleHit.h"

#include "match/computer/SeatView.h"
#include "shared/CommonUtill.h"

/// Rates how well the pocket suits the token's position. For example, a token near the seat's own edge should
/// go into a near pocket.
float PossibleHit::pocketAffinity(int seat) const {
    constexpr float EdgeZone = 1.55f;
    SeatView view(seat);
    float side = view.offsetRight(coinPosition);
    bool nearPocket = pocketId >= 2, leftPocket = pocketId == 0 || pocketId == 3;
    if ((view.depth(coinPosition) > EdgeZone) != nearPocket) return 0.01f;
    return (leftPocket ? side < 0 : side > 0) ? 0.75f : 0.5f;
}

float PossibleHit::selectionCoefficient(int seat) const {
    float straightness = 1.5f - cutAngle / 60;
    if (straightness == 0) straightness = 0.01f;
    return (rebound ? 0.9f : 1) * straightness /
           (distanceToHit * distanceToPocket * (1 - pocketAffinity(seat)));
}

float PossibleHit::pull() const {
    constexpr float MaxDistance = 5, WeakestPull = 0.65f, StrongestPull = 1.8f;
    if (rebound) return StrongestPull * pullFactor;
    auto [near, far] = std::minmax(distanceToHit, distanceToPocket);
    float weight = std::clamp(far / MaxDistance, 0.f, 1.f);
    float pathLength = std::clamp(weight * far + (1 - weight) * near, 0.f, MaxDistance);
    return CommonUtill::Map(pathLength, 0, MaxDistance, WeakestPull, StrongestPull) * pullFactor;
}
