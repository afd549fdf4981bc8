#include "rewards/wheel/RotateWheel.h"

#include "platform/App.h"
#include "shared/services/Clips.h"

#include <cmath>

void RotateWheel::OnSpinDown(int target) {
    constexpr double Turns = 40;
    _startAngle = angle;
    _finalAngle = target * Step + 360 * Turns;
    startedAt = app().time();
    waitTime = 0;
    canStop = isCoasting = false;
    isTouchon = true;
}

double RotateWheel::elapsed() const { return app().time() - startedAt; }

void RotateWheel::frame() {
    if (!isTouchon) return;
    // Counts the pegs that have passed the pointer, to play a click for each. The offset 0.28 matches the
    // pointer's movement in `WheelFrame.qml`.
    auto pegIndex = [this] { return std::floor(angle / Step + 0.28); };
    auto previousPeg = pegIndex();
    updateAngle();
    constexpr double ClickInterval = 0.06; // seconds between two clicks, so that they are heard separately
    if (pegIndex() == previousPeg || app().time() - lastClickAt < ClickInterval) return;
    lastClickAt = app().time();
    playClip(Clip::Spinning);
}

void RotateWheel::updateAngle() {
    const double turnAngle = _finalAngle - _startAngle, topSpeed = 2 * turnAngle / SpinTime,
                 wholeTurn = 360 / topSpeed;
    // Seconds since the wheel reached its top speed, minus the whole turns that it waited for `mayStop`.
    double sinceTopSpeed = elapsed() - waitTime - SpinTime / 2;
    if (sinceTopSpeed > 0 && (isCoasting || !canStop)) {
        if (sinceTopSpeed >= wholeTurn) {
            waitTime += wholeTurn * std::floor(sinceTopSpeed / wholeTurn);
            sinceTopSpeed = std::fmod(sinceTopSpeed, wholeTurn);
            isCoasting = !canStop;
        } else {
            isCoasting = true;
        }
        if (isCoasting) {
            angle = _startAngle + turnAngle / 2 + sinceTopSpeed * topSpeed;
            return;
        }
    }
    double progress = 0.5 + sinceTopSpeed / SpinTime;
    isFast = progress > 0.02 && progress < 0.98;
    if (progress >= 1) return stop();
    angle = _startAngle +
            turnAngle * (progress < 0.5 ? 2 * progress * progress : 1 - 2 * (1 - progress) * (1 - progress));
}

void RotateWheel::stop() {
    if (!isTouchon || !canStop) return;
    isFast = false;
    isTouchon = false;
    angle = std::fmod(_finalAngle, 360);
    onStopped();
}
