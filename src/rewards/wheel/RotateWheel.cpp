#include "rewards/wheel/RotateWheel.h"

#include "platform/App.h"

#include <cmath>

void RotateWheel::OnSpinDown(int target) {
    // So many pegs click in the sound of a spin; a whole number of turns comes near that.
    constexpr double Clicks = 74;
    _startAngle = angle;
    _finalAngle = target * Step + 360 * std::round((_startAngle + (Clicks - target) * Step) / 360);
    pushedAt = app().time();
    waited = 0;
    isFree = isCoasting = false;
    isTouchon = true;
}

double RotateWheel::age() const { return app().time() - pushedAt; }

void RotateWheel::frame() {
    if (!isTouchon) return;
    const double way = _finalAngle - _startAngle, topSpeed = 2 * way / SpinTime, turn = 360 / topSpeed;
    // Halfway it is fastest. It goes on like that, by whole turns, until it may stop.
    double over = age() - waited - SpinTime / 2;
    if (over > 0 && (isCoasting || !isFree)) {
        if (over >= turn) {
            waited += turn * std::floor(over / turn);
            over = std::fmod(over, turn);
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
    isFast = part > 0.15 && part < 0.8;
    if (part >= 1) return stop();
    angle = _startAngle + way * (part < 0.5 ? 2 * part * part : 1 - 2 * (1 - part) * (1 - part));
}

void RotateWheel::stop() {
    if (!isTouchon || !isFree) return;
    isTouchon = isFast = false;
    angle = std::fmod(_finalAngle, 360);
    onRest();
}
