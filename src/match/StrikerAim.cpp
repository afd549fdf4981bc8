#include "match/StrikerAim.h"

#include <algorithm>

namespace {
// A finger that was still that long before it left, and then moved no farther than this, only rolled off. On
// a phone that is a millimetre, and at full pull it would turn the shot by four degrees.
constexpr double LiftSeconds = 0.06;
constexpr float LiftSlip = 0.12f;
// Less is a touch, not a pull.
constexpr float LeastPull = 0.05f;
} // namespace

void StrikerAim::press(Vec2 at, double time) {
    start = point = at;
    latest = {{at, time}};
}

void StrikerAim::move(Vec2 to, double time) {
    point = to;
    latest.push_back({to, time});
    while (latest.size() > 1 && latest[1].time <= time - LiftSeconds) latest.erase(latest.begin());
}

void StrikerAim::release(double time) {
    auto before = std::find_if(latest.rbegin(), latest.rend(),
                               [&](auto& sample) { return sample.time <= time - LiftSeconds; });
    if (before != latest.rend() && distance(before->point, point) < LiftSlip) point = before->point;
}

float StrikerAim::pull() const { return std::min(distance(start, point), BoardSheet::MaxPull); }

Vec2 StrikerAim::direction() const {
    return distance(start, point) < LeastPull ? Vec2{} : (start - point).unit();
}

double StrikerAim::scaleValue() const { return pull() < LeastPull ? 0.5 : 2 * pull() + 0.9; }

int StrikerAim::tint() const { return std::clamp(int(scaleValue()) + 1, 1, 4); }
