#include "board/TrickLayout.h"

#include "board/BoardSheet.h"
#include "records/SuperShot.h"

namespace {

std::optional<Vec2> placeOf(const std::vector<double>& point) {
    if (point.size() < 2) return {};
    Vec2 place{float(point[0]), float(point[1])};
    if (!(std::max(std::abs(place.x), std::abs(place.z)) < BoardSheet::RailFace)) return {};
    return place;
}

} // namespace

std::optional<TrickLayout> TrickLayout::read(const SuperShotData& shot) {
    TrickLayout layout{.striker = float(shot.striker.point)};
    auto token = placeOf(shot.token.point);
    if (!token || shot.obstacles.size() > Golden || !(std::abs(layout.striker) <= BoardSheet::SliderRange))
        return {};
    layout.token = *token;
    for (auto& obstacle : shot.obstacles) {
        auto place = placeOf(obstacle.point);
        if (!place) return {};
        layout.obstacles.push_back(*place);
    }
    for (int i = 0; i < SuperShotCircles::Count; ++i) {
        auto place = placeOf(shot.targets[i].points);
        if (!place || !(shot.targets[i].radius > 0)) return {};
        layout.circles[size_t(i)] = {*place, float(shot.targets[i].radius)};
    }
    return layout;
}

int TrickLayout::circleAt(Vec2 place) const {
    for (int i = int(circles.size()); i-- > 0;)
        if (distance(place, circles[size_t(i)].at) <= circles[size_t(i)].radius) return i;
    return -1;
}
