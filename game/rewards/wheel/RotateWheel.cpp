#include "rewards/wheel/RotateWheel.h"

#include "platform/App.h"
#include "shared/services/Clips.h"

#include <cmath>

void RotateWheel::OnSpinDown(int target) {
    constexpr double Turns = 40;
    _startAngle = angle;
    _finalAngle = target * Step + 360 * Turns; // segment `target` is then under the pointer
    startedAt = app().time();
    waitTime = 0;
    canStop = isCoasting = false; // `allowStop` sets `canStop` when the server has answered
    isTouchon = true;             // despite its name, true while the wheel turns
}

double RotateWheel::elapsed() const { return app().time() - startedAt; }

void RotateWheel::frame() {
    if (!isTouchon) return; // the wheel doesn't turn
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

/// Computes the angle from the time. The wheel speeds up evenly for half of `SpinTime`, and then slows down
/// evenly. In between, it coasts at its top speed until `canStop` is true. It coasts for whole turns only,
/// because it must still stop on the target.
void RotateWheel::updateAngle() {
    const double turnAngle = _finalAngle - _startAngle;
    const double topSpeed = 2 * turnAngle / SpinTime; // twice the average speed
    const double secondsPerTurn = 360 / topSpeed;
    // `waitTime` is the time for which the wheel has turned at top speed in addition to the usual spin.
    double sinceTopSpeed = elapsed() - waitTime - SpinTime / 2; // in seconds, without the turns in `waitTime`
    if (sinceTopSpeed > 0 && (isCoasting || !canStop)) {
        bool isTurnComplete = sinceTopSpeed >= secondsPerTurn;
        if (isTurnComplete) {
            waitTime += secondsPerTurn * std::floor(sinceTopSpeed / secondsPerTurn);
            sinceTopSpeed = std::fmod(sinceTopSpeed, secondsPerTurn);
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
    isFast = progress > 0.02 && progress < 0.98; // a fast wheel is drawn without smoothing, to save time
    if (progress >= 1) return stop();
    // The part of `turnAngle` that the wheel has turned. The speed changes evenly, so this is a quadratic
    // function.
    double turnedPart = progress < 0.5 ? 2 * progress * progress : 1 - 2 * (1 - progress) * (1 - progress);
    angle = _startAngle + turnAngle * turnedPart;
}

void RotateWheel::stop() {
    if (!isTouchon || !canStop) return;
    isFast = false;
    isTouchon = false;
    angle = std::fmod(_finalAngle, 360);
    onStopped();
}
