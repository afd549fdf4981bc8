#include "match/striker/StrikerTriggerController.h"

#include "match/GameAudioHolder.h"
#include "match/striker/StrikerDragger.h"

StrikerTriggerController::StrikerTriggerController(StrikerDragger& dragger) : dragger(dragger) {
    dragger.striker.contactListener = this;
}

void StrikerTriggerController::touched(PhysicsBody&, PhysicsBody& other, float speed) {
    auto* sounds = find<GameAudioHolder>();
    if (!sounds) return;
    if (other.tag() == Tag::Boundary)
        sounds->PlaytokenHitFrame(speed / 40);
    else
        sounds->PlayStrickerHitCoin1Sound(speed / 20);
}

void StrikerTriggerController::triggerEntered(PhysicsBody& own, PhysicsBody& other) {
    if (other.tag() == Tag::PocketTrigger && own.isSolid()) dragger.handlePocketed(other);
}
