#include "rewards/wheel/RotateWheel.h"

#include "platform/App.h"
#include "shared/services/Clips.h"

#include <cmath>

void RotateWheel::OnSpinDown(int target) {
    constexpr double Turns = 40;
    _startAngle = angle;
    _finalAngle = target * Step + 360 * Turns;
    pushedAt = app().time();
    waited = 0;
    isFree = isCoasting = false;
    isTouchon = true;
}

double RotateWheel::age() const { return app().time() - pushedAt; }

void RotateWheel::frame() {
    if (!isTouchon) return;
    // Counts the pegs that have passed the pointer, to play a click for each. The offset 0.28 matches the
    // pointer's movement in `WheelFrame.qml`.
    auto peg = [this] { return std::floor(angle / Step + 0.28); };
    auto before = peg();
    turn();
    constexpr double Heard = 0.06; // seconds between two clicks, so that they are heard separately
    if (peg() == before || app().time() - clickedAt < Heard) return;
    clickedAt = app().time();
    playClip(Clip::Spinning);
}

void RotateWheel::turn() {
    const double way = _finalAngle - _startAngle, topSpeed = 2 * way / SpinTime, wholeTurn = 360 / topSpeed;
    // Seconds since the wheel reached its top speed, minus the whole turns that it waited for `mayStop`.
    double over = age() - waited - SpinTime / 2;
    if (over > 0 && (isCoasting || !isFree)) {
        if (over >= wholeTurn) {
            waited += wholeTurn * std::floor(over / wholeTurn);
            over = std::fmod(over, wholeTurn);
            isCoasting = !isFree;
        } else {
            isCoasting = true;
        }
        if (isCoasting) {
            angle = _startAngle + way / 2 + over * topSpeed;
            return;
        }
    }
    double part = 0.5 + over / SpinTime;
    isFast = part > 0.02 && part < 0.98;
    if (part >= 1) return stop();
    angle = _startAngle + way * (part < 0.5 ? 2 * part * part : 1 - 2 * (1 - part) * (1 - part));
}

void RotateWheel::stop() {
    if (!isTouchon || !isFree) return;
    isFast = false;
    isTouchon = false;
    angle = std::fmod(_finalAngle, 360);
    onRest();
}
