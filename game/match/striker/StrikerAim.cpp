#include "match/striker/StrikerAim.h"

#include <algorithm>

namespace {
// A finger often rolls a little during its last `LiftSeconds` on the screen. This movement is ignored if the
// finger was still for `StillSeconds` before. At full pull, a millimetre would turn the shot by two degrees.
constexpr double LiftSeconds = 0.06, StillSeconds = 0.1;
constexpr float LiftSlip = 0.06f, Still = 0.015f;
// A shorter pull counts as a touch, not as an aim.
constexpr float LeastPull = 0.05f;
} // namespace

void StrikerAim::press(Vec2 at, double time) {
    start = point = at;
    latest = {{at, time}};
}

void StrikerAim::move(Vec2 to, double time) {
    point = to;
    latest.push_back({to, time});
    while (latest[1].time <= time - LiftSeconds - StillSeconds) latest.erase(latest.begin());
}

void StrikerAim::release(double time) {
    auto at = [this](double then) {
        auto it = std::find_if(latest.rbegin(), latest.rend(), [&](auto& s) { return s.time <= then; });
        return it == latest.rend() ? start : it->point;
    };
    Vec2 held = at(time - LiftSeconds), before = at(time - LiftSeconds - StillSeconds);
    if (distance(held, before) < Still && distance(held, point) < LiftSlip) point = held;
}

float StrikerAim::pull() const { return std::min(distance(start, point), BoardSheet::MaxPull); }

Vec2 StrikerAim::direction() const {
    return distance(start, point) < LeastPull ? Vec2{} : (start - point).unit();
}

double StrikerAim::scaleOf(double pull) { return pull < LeastPull ? 0.5 : 2 * pull + 0.9; }

int StrikerAim::tintOf(double scaleValue) { return std::clamp(int(scaleValue) + 1, 1, 4); }
