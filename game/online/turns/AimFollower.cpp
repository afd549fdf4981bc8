#include "online/turns/AimFollower.h"

#include "match/striker/StrikerDragger.h"
#include "platform/App.h"

#include <algorithm>

namespace {

// Shortest and longest time for moving the striker to a received aim, in seconds.
constexpr double MinMoveSeconds = 0.05, MaxMoveSeconds = 0.3;
// Seconds per unit of the slider, at the striker's highest speed. The whole range of 2.7 units takes at least
// two seconds.
constexpr double SlideSecondsPerUnit = 2 / 2.7;
// Seconds in which the striker moves to the position of a received shot before it is released.
constexpr double ShotSeconds = 0.1;

} // namespace

void AimFollower::follow(StrikerDragger* striker) {
    dragger = striker;
    startAim = targetAim = shownAim = {};
    isMoving = false;
}

void AimFollower::receiveAim(const MoveResponse& aim) {
    double now = app().time();
    // The next aim will probably arrive after the same interval as this one. The movement lasts until then.
    duration = std::max(std::clamp(now - startedAt, MinMoveSeconds, MaxMoveSeconds),
                        std::abs(aim.slider - shownAim.slider) * SlideSecondsPerUnit);
    startedAt = now;
    startAim = shownAim;
    targetAim = aim;
    isMoving = true;
}

void AimFollower::receiveShot(const MoveResponse& shot) {
    receiveAim(shot);
    duration = ShotSeconds;
}

void AimFollower::frame() {
    if (!isMoving || !dragger) return;
    if (dragger->strikerAnim_running()) {
        startedAt = app().time();
        return;
    }
    float progress = float(std::min((app().time() - startedAt) / duration, 1.0));
    auto interpolate = [progress](float a, float b) { return a + (b - a) * progress; };
    // The striker turns smoothly from one aim to the next. For the first aim, it starts in the received
    // direction.
    float startYaw = startAim.powerScale > 0 ? startAim.yaw : targetAim.yaw;
    show({.slider = interpolate(startAim.slider, targetAim.slider),
          .yaw = startYaw + std::remainder(targetAim.yaw - startYaw, 360.f) * progress,
          .thrust = interpolate(startAim.thrust, targetAim.thrust),
          .powerScale =
              targetAim.powerScale > 0 ? interpolate(startAim.powerScale, targetAim.powerScale) : 0});
    if (progress < 1) return;
    isMoving = false;
    if (!targetAim.iF) return;
    dragger->face(targetAim.yaw);
    dragger->thrust = targetAim.thrust;
    dragger->cpuMouseUp();
}

void AimFollower::show(const MoveResponse& aim) {
    dragger->strikerBaseMover.setDirectValue(aim.slider);
    if (aim.powerScale > 0 || shownAim.powerScale > 0) dragger->showAim(aim.powerScale, aim.thrust, aim.yaw);
    shownAim = aim;
}
