/*
 * Tells the dragger which pocket its striker has entered, but only while the striker's own body is
 * solid.
 */
#include "match/StrikerTriggerController.h"

#include "match/StrikerDragger.h"

StrikerTriggerController::StrikerTriggerController(StrikerDragger& dragger) : dragger(dragger) {
    dragger.striker.contacts = this;
}

void StrikerTriggerController::triggerEntered(PhysicsBody& own, PhysicsBody& other) {
    if (other.tag() == Tag::PocketTrigger && own.isSolid()) dragger.potted(other);
}
