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

/// Starts a smooth movement of the striker from the aim that is shown now to a received one.
void AimFollower::receiveAim(const MoveResponse& aim) {
    double now = app().time();
    // The next aim will probably arrive after the same interval as this one. The movement lasts until then.
    double interval = std::clamp(now - startedAt, MinMoveSeconds, MaxMoveSeconds);
    double slideSeconds = std::abs(aim.slider - shownAim.slider) * SlideSecondsPerUnit;
    duration = std::max(interval, slideSeconds);
    startedAt = now;
    startAim = shownAim;
    targetAim = aim;
    isMoving = true;
}

void AimFollower::receiveShot(const MoveResponse& shot) {
    receiveAim(shot);
    duration = ShotSeconds;
}

/// Moves the striker towards the last received aim. If that was a shot, releases the striker at the end.
void AimFollower::frame() {
    if (!isMoving || !dragger) return;
    if (dragger->strikerAnim_running()) {
        startedAt = app().time(); // the movement begins when the striker has arrived on the board
        return;
    }
    float progress = float(std::min((app().time() - startedAt) / duration, 1.0));
    auto interpolate = [progress](float a, float b) { return a + (b - a) * progress; };
    // While the striker only slides, its power is 0, and its direction has no meaning. So for the first aim,
    // it starts in the received direction.
    bool wasAimed = startAim.powerScale > 0, isAimed = targetAim.powerScale > 0;
    float startYaw = wasAimed ? startAim.yaw : targetAim.yaw;
    float turnAngle = std::remainder(targetAim.yaw - startYaw, 360.f);
    show({.slider = interpolate(startAim.slider, targetAim.slider),
          .yaw = startYaw + turnAngle * progress,
          .thrust = interpolate(startAim.thrust, targetAim.thrust),
          .powerScale = isAimed ? interpolate(startAim.powerScale, targetAim.powerScale) : 0});
    if (progress < 1) return;
    isMoving = false;
    bool isShot = targetAim.iF;
    if (!isShot) return;
    dragger->turnTo(targetAim.yaw);
    dragger->thrust = targetAim.thrust;
    dragger->cpuMouseUp(); // releases the striker
}

void AimFollower::show(const MoveResponse& aim) {
    dragger->strikerBaseMover.setDirectValue(aim.slider);
    // After an aim with power, the first one without power resets the striker. Later ones have no effect.
    bool isAimed = aim.powerScale > 0, wasAimed = shownAim.powerScale > 0;
    if (isAimed || wasAimed) dragger->showAim(aim.powerScale, aim.thrust, aim.yaw);
    shownAim = aim;
}
