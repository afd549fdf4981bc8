/*
 * Checks a stored trick shot while converting it to a layout, and tells which circle a position
 * lies in. One bad value discards the whole layout.
 */
#include "board/TrickLayout.h"

#include "board/BoardSheet.h"
#include "records/SuperShot.h"

namespace {

std::optional<Vec2> readPosition(const std::vector<double>& point) {
    if (point.size() < 2) return {};
    Vec2 position{float(point[0]), float(point[1])};
    // The larger offset decides, as the field is square: {1, 2.8} fails because 2.8 exceeds 2.71.
    bool isOnField = std::max(std::abs(position.x), std::abs(position.z)) < BoardSheet::FieldHalfWidth;
    if (!isOnField) return {};
    return position;
}

} // namespace

std::optional<TrickLayout> TrickLayout::read(const SuperShotData& shot) {
    TrickLayout layout{.striker = float(shot.striker.slider)};
    auto token = readPosition(shot.token.position);
    // The slider is already a float here, so a stored 1.35 equals `SliderRange` and passes.
    bool isStrikerOnLine = std::abs(layout.striker) <= BoardSheet::SliderRange;
    // The obstacles are the tokens with the numbers below `Golden`.
    if (!token || !isStrikerOnLine || shot.obstacles.size() > Golden) return {};
    layout.token = *token;
    // Order matters: `TrickBoard` places obstacle i as token i.
    for (auto& obstacle : shot.obstacles) {
        auto position = readPosition(obstacle.position);
        if (!position) return {};
        layout.obstacles.push_back(*position);
    }
    // Keeps the stored order, on which `circleAt` relies.
    for (int i = 0; i < SuperShotCircles::Count; ++i) {
        auto position = readPosition(shot.targets[i].position);
        bool hasSize = shot.targets[i].radius > 0;
        if (!position || !hasSize) return {};
        layout.circles[size_t(i)] = {*position, float(shot.targets[i].radius)};
    }
    return layout;
}

int TrickLayout::circleAt(Vec2 position) const {
    constexpr int NoCircle = -1;
    for (int i = int(circles.size()) - 1; i >= 0; --i) { // the smallest circle is the last one
        auto& circle = circles[size_t(i)];
        // The edge counts as inside. A position within all three circles gives 2.
        if (distance(position, circle.centre) <= circle.radius) return i;
    }
    return NoCircle;
}
