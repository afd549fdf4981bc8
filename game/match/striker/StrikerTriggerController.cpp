/*
 * Listens to the striker's contacts, turning hits into sounds scaled by speed and passing a pocket
 * entered during a shot to the dragger.
 */
#include "match/striker/StrikerTriggerController.h"

#include "match/GameAudioHolder.h"
#include "match/striker/StrikerDragger.h"

StrikerTriggerController::StrikerTriggerController(StrikerDragger& dragger) : dragger(dragger) {
    dragger.striker.contactListener = this;
}

void StrikerTriggerController::touched(PhysicsBody&, PhysicsBody& other, float speed) {
    auto* sounds = find<GameAudioHolder>();
    if (!sounds) return;
    // At speed 10, a rail hit passes 10 / 40 = 0.25, and any other hit 10 / 20 = 0.5.
    constexpr float LoudestSpeedAtRail = 40, LoudestSpeedAtToken = 20;
    if (other.tag() == Tag::Boundary)
        sounds->PlaytokenHitFrame(speed / LoudestSpeedAtRail);
    else
        sounds->PlayStrickerHitCoin1Sound(speed / LoudestSpeedAtToken);
}

// Doesn't depend on `GameAudioHolder`, so pocketing works even when hits are silent.
void StrikerTriggerController::triggerEntered(PhysicsBody& own, PhysicsBody& other) {
    // The striker is solid only during a shot. Before, it can slide over a pocket.
    if (other.tag() == Tag::PocketTrigger && own.isSolid()) dragger.handlePocketed(other);
}
