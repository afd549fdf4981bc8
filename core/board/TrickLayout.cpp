#include "board/TrickLayout.h"

#include "board/BoardSheet.h"
#include "records/SuperShot.h"

namespace {

std::optional<Vec2> readPosition(const std::vector<double>& point) {
    if (point.size() < 2) return {};
    Vec2 position{float(point[0]), float(point[1])};
    if (!(std::max(std::abs(position.x), std::abs(position.z)) < BoardSheet::FieldHalfWidth)) return {};
    return position;
}

} // namespace

std::optional<TrickLayout> TrickLayout::read(const SuperShotData& shot) {
    TrickLayout layout{.striker = float(shot.striker.point)};
    auto token = readPosition(shot.token.point);
    if (!token || shot.obstacles.size() > Golden || !(std::abs(layout.striker) <= BoardSheet::SliderRange))
        return {};
    layout.token = *token;
    for (auto& obstacle : shot.obstacles) {
        auto position = readPosition(obstacle.point);
        if (!position) return {};
        layout.obstacles.push_back(*position);
    }
    for (int i = 0; i < SuperShotCircles::Count; ++i) {
        auto position = readPosition(shot.targets[i].points);
        if (!position || !(shot.targets[i].radius > 0)) return {};
        layout.circles[size_t(i)] = {*position, float(shot.targets[i].radius)};
    }
    return layout;
}

int TrickLayout::circleAt(Vec2 position) const {
    for (int i = int(circles.size()); i-- > 0;)
        if (distance(position, circles[size_t(i)].centre) <= circles[size_t(i)].radius) return i;
    return -1;
}
