#include "match/striker/StrikerAim.h"

#include <algorithm>

namespace {
// A finger often rolls a little during its last `LiftSeconds` on the screen. This movement is ignored if the
// finger was still for `StillSeconds` before. At full pull, a millimetre would turn the shot by two degrees.
constexpr double LiftSeconds = 0.06, StillSeconds = 0.1;
constexpr float MaxLiftMove = 0.06f, MaxStillMove = 0.015f;
// A shorter pull counts as a touch, not as an aim.
constexpr float MinPull = 0.05f;
} // namespace

void StrikerAim::press(Vec2 position, double time) {
    start = point = position;
    samples = {{position, time}};
}

void StrikerAim::move(Vec2 position, double time) {
    point = position;
    samples.push_back({position, time});
    // `release` needs the positions of the last moments, and the one before them.
    while (samples[1].time <= time - LiftSeconds - StillSeconds) samples.erase(samples.begin());
}

void StrikerAim::release(double time) {
    auto pointAt = [this](double sampleTime) {
        auto it =
            std::find_if(samples.rbegin(), samples.rend(), [&](auto& s) { return s.time <= sampleTime; });
        return it == samples.rend() ? start : it->point;
    };
    Vec2 heldPoint = pointAt(time - LiftSeconds), earlierPoint = pointAt(time - LiftSeconds - StillSeconds);
    // A finger often rolls a little when it is lifted. If it was still just before, the earlier position
    // counts.
    if (distance(heldPoint, earlierPoint) < MaxStillMove && distance(heldPoint, point) < MaxLiftMove)
        point = heldPoint;
}

float StrikerAim::pull() const { return std::min(distance(start, point), BoardSheet::MaxPull); }

Vec2 StrikerAim::direction() const {
    return distance(start, point) < MinPull ? Vec2{} : (start - point).unit();
}

double StrikerAim::scaleOf(double pull) { return pull < MinPull ? 0.5 : 2 * pull + 0.9; }

int StrikerAim::tintOf(double scaleValue) { return std::clamp(int(scaleValue) + 1, 1, 4); }
