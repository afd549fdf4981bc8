#include "online/turns/AimFollower.h"

#include "match/striker/StrikerDragger.h"
#include "platform/App.h"

#include <algorithm>

namespace {

// Shortest and longest time for moving the striker to a received aim, in seconds.
constexpr double Shortest = 0.05, Longest = 0.3;
// Seconds per unit of the slider, at the striker's highest speed. The whole range of 2.7 units takes at least
// two seconds.
constexpr double SlideSeconds = 2 / 2.7;
// Seconds in which the striker moves to the position of a received shot before it is released.
constexpr double ShotSeconds = 0.1;

} // namespace

void AimFollower::follow(StrikerDragger* striker) {
    dragger = striker;
    from = to = shown = {};
    isMoving = false;
}

void AimFollower::aimCame(const MoveResponse& aim) {
    double now = app().time();
    // The next aim will probably arrive after the same interval as this one. The movement lasts until then.
    lasts = std::max(std::clamp(now - began, Shortest, Longest), std::abs(aim.p - shown.p) * SlideSeconds);
    began = now;
    from = shown;
    to = aim;
    isMoving = true;
}

void AimFollower::shotCame(const MoveResponse& shot) {
    aimCame(shot);
    lasts = ShotSeconds;
}

void AimFollower::frame() {
    if (!isMoving || !dragger) return;
    if (dragger->strikerAnim_running()) {
        began = app().time();
        return;
    }
    float part = float(std::min((app().time() - began) / lasts, 1.0));
    auto between = [part](float a, float b) { return a + (b - a) * part; };
    // The striker turns smoothly from one aim to the next. For the first aim, it starts in the received
    // direction.
    float begin = from.s > 0 ? from.r : to.r;
    show({.p = between(from.p, to.p),
          .r = begin + std::remainder(to.r - begin, 360.f) * part,
          .t = between(from.t, to.t),
          .s = to.s > 0 ? between(from.s, to.s) : 0});
    if (part < 1) return;
    isMoving = false;
    if (!to.iF) return;
    dragger->face(to.r);
    dragger->thrust = to.t;
    dragger->cpuMouseUp();
}

void AimFollower::show(const MoveResponse& aim) {
    dragger->strikerBaseMover.setDirectValue(aim.p);
    if (aim.s > 0 || shown.s > 0) dragger->showAim(aim.s, aim.t, aim.r);
    shown = aim;
}
