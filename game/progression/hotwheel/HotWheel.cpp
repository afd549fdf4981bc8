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

int HotWheel::randomSegment(ColorCodeEnum color) {
    std::vector<int> segments;
    for (int i = 0; i < HotWheelSegments::Count; ++i)
        if (HotWheelSegments::colors[i] == color) segments.push_back(i);
    return segments.empty() ? 0 : segments[size_t(app().random().range(0, int(segments.size())))];
}

void HotWheel::StopRotation(ColorCodeEnum color) {
    if (isLanding) return;
    // The wheel turns at least this many degrees before it stops. Otherwise, the result would be visible too
    // early.
    constexpr double MinTurn = 720;
    isTouchon = true; // the wheel turns
    isLanding = true;
    startAngle = angle;
    startSpeed = speed;
    landingStart = app().time();
    double colorAngle = randomSegment(color) * SegmentAngle;
    double turnAngle = std::max(MinTurn, speed * LandingSeconds / 2); // as if the wheel slowed down evenly
    // The wheel must stop with the chosen segment under the pointer. Of all such angles, choose the one that
    // is closest to a rotation by `turnAngle`.
    endAngle = colorAngle + 360 * std::round((startAngle + turnAngle - colorAngle) / 360);
}

void HotWheel::ResetWheel() {
    if (isSoundLooped)
        if (auto* sound = find<Sound>()) sound->stopHotWheelSpinningSound();
    isSoundLooped = isLanding = false;
    isTouchon = false;
    isFast = false;
    speed = 0;
}

void HotWheel::SetWheelAngle(ColorCodeEnum color) { angle = randomSegment(color) * SegmentAngle; }

ColorCodeEnum HotWheel::color() const {
    int segment = int(std::lround(std::fmod(angle, 360) / SegmentAngle)) % HotWheelSegments::Count;
    return HotWheelSegments::colors[segment];
}

void HotWheel::frame() {
    if (!isTouchon) return; // the wheel doesn't turn
    // Counts the pegs that have passed the pointer. 0.28 instead of 0.5 delays the click until the pointer
    // swings back.
    auto passedPegs = [this] { return std::floor(angle / SegmentAngle + 0.28); };
    double before = passedPegs();
    updateAngle();
    if (isTouchon) playPegSound(passedPegs() - before);
}

void HotWheel::updateAngle() {
    constexpr double TopSpeed = 500, SpeedUpTime = 3, ReadableSpeed = 150;
    double seconds = app().frameTime();
    if (!isLanding) {
        double lastSpeed = speed;
        speed = std::min(TopSpeed, speed + seconds * TopSpeed / SpeedUpTime);
        angle = std::fmod(angle + seconds * (lastSpeed + speed) / 2, 360);
        isFast = speed > ReadableSpeed;
        return;
    }
    double progress = std::min(1.0, (app().time() - landingStart) / LandingSeconds), remaining = 1 - progress;
    double turnAngle = endAngle - startAngle, coastAngle = startSpeed * LandingSeconds;
    if (progress < 1) {
        // The angle follows a cubic curve, which begins with `startSpeed` and reaches `endAngle` with speed
        // 0. The speed is its derivative.
        angle = startAngle + coastAngle * progress * remaining * remaining +
                turnAngle * progress * progress * (3 - 2 * progress);
        speed = (coastAngle * remaining * (1 - 3 * progress) + turnAngle * 6 * progress * remaining) /
                LandingSeconds;
        isFast = speed > ReadableSpeed;
        return;
    }
    angle = std::fmod(endAngle, 360);
    ResetWheel(); // stops the wheel at this angle
    playClip(Clip::HotWheelSpinComplete);
    playClip(Clip::SpinReward);
    onRest();
}

/// Plays a click for each peg that passes the pointer. If the wheel is too fast for single clicks, plays a
/// looped sound instead.
void HotWheel::playPegSound(double pegs) {
    constexpr double LoopClickRate = 12; // clicks per second in the looped sound
    double pitch = speed / SegmentAngle / LoopClickRate;
    auto* sound = find<Sound>();
    if (!sound) return;
    bool isTooFast = pitch > 1;
    if (isTooFast && !isSoundLooped) sound->playHotWheelSpinningSound();
    if (!isTooFast && isSoundLooped) sound->stopHotWheelSpinningSound();
    isSoundLooped = isTooFast;
    if (isSoundLooped)
        sound->SetAudio_Pitch(float(pitch));
    else if (pegs > 0)
        sound->play(Clip::Spinning);
}
