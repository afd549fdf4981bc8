#include "progression/hotwheel/HotWheel.h"

#include "platform/App.h"
#include "shared/services/Clips.h"

#include <cmath>

void HotWheel::StartRotation() {
    if (isTouchon) return;
    isTouchon = true;
    isLanding = false;
    speed = 0;
}

int HotWheel::segmentOf(ColorCodeEnum color) {
    std::vector<int> segments;
    for (int i = 0; i < HotWheelSegments::Count; ++i)
        if (HotWheelSegments::colors[i] == color) segments.push_back(i);
    return segments.empty() ? 0 : segments[size_t(app().random().range(0, int(segments.size())))];
}

void HotWheel::StopRotation(ColorCodeEnum color) {
    if (isLanding) return;
    // The wheel turns at least this many degrees before it stops. Otherwise, the result would be visible too
    // early.
    constexpr double Least = 720;
    isTouchon = true;
    isLanding = true;
    landedFrom = angle;
    landSpeed = speed;
    landSince = app().time();
    double rest = segmentOf(color) * Step, way = std::max(Least, speed * LandTime / 2);
    landingAt = rest + 360 * std::round((landedFrom + way - rest) / 360);
}

void HotWheel::ResetWheel() {
    if (isSoundLooped)
        if (auto* sound = find<Sound>()) sound->stopHotWheelSpinningSound();
    isSoundLooped = isLanding = false;
    isTouchon = false;
    isFast = false;
    speed = 0;
}

void HotWheel::SetWheelAngle(ColorCodeEnum color) { angle = segmentOf(color) * Step; }

ColorCodeEnum HotWheel::color() const {
    int segment = int(std::lround(std::fmod(angle, 360) / Step)) % HotWheelSegments::Count;
    return HotWheelSegments::colors[segment];
}

void HotWheel::frame() {
    if (!isTouchon) return;
    // Counts the pegs that have passed the pointer. 0.28 instead of 0.5 delays the click until the pointer
    // swings back.
    auto pegs = [this] { return std::floor(angle / Step + 0.28); };
    double before = pegs();
    turn();
    if (isTouchon) playPegSound(pegs() - before);
}

void HotWheel::turn() {
    constexpr double TopSpeed = 500, SpeedUpTime = 3;
    double seconds = app().frameTime();
    if (!isLanding) {
        double last = speed;
        speed = std::min(TopSpeed, speed + seconds * TopSpeed / SpeedUpTime);
        angle = std::fmod(angle + seconds * (last + speed) / 2, 360);
        isFast = speed > 150;
        return;
    }
    // Slows the wheel down smoothly from its current speed to a stop.
    double part = std::min(1.0, (app().time() - landSince) / LandTime), left = 1 - part;
    double way = landingAt - landedFrom, carry = landSpeed * LandTime;
    if (part < 1) {
        angle = landedFrom + carry * part * left * left + way * part * part * (3 - 2 * part);
        speed = (carry * left * (1 - 3 * part) + way * 6 * part * left) / LandTime;
        isFast = speed > 150;
        return;
    }
    angle = std::fmod(landingAt, 360);
    ResetWheel();
    playClip(Clip::HotWheelSpinComplete);
    playClip(Clip::SpinReward);
    onRest();
}

/// Plays a click for each peg that passes the pointer. If the wheel is too fast for single clicks, plays a
/// looped sound instead.
void HotWheel::playPegSound(double pegs) {
    constexpr double LoopPegs = 12; // clicks per second in the looped sound
    double pitch = speed / Step / LoopPegs;
    auto* sound = find<Sound>();
    if (!sound) return;
    if (isSoundLooped != (pitch > 1)) {
        isSoundLooped = !isSoundLooped;
        isSoundLooped ? sound->playHotWheelSpinningSound() : sound->stopHotWheelSpinningSound();
    }
    if (isSoundLooped)
        sound->SetAudio_Pitch(float(pitch));
    else if (pegs > 0)
        sound->play(Clip::Spinning);
}
