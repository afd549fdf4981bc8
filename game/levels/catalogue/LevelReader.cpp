#include "levels/catalogue/LevelReader.h"

#include "board/LevelLayout.h"
#include "levels/catalogue/LevelNumbers.h"

#include <algorithm>
#include <cmath>

namespace {

/// Returns the reason why a level can't be played, or an empty text if it can.
std::string findProblem(const LevelObjectClass& level) {
    auto isOffBoard = [](Vec2 spot) {
        return std::max(std::abs(spot.x), std::abs(spot.z)) >= BoardSheet::FieldHalfWidth;
    };
    LevelLayout layout(level);
    if (layout.tokens.none()) return "it has no token";
    if (std::ranges::any_of(layout.tokenPositions, isOffBoard)) return "a token is off the board";
    if (std::ranges::any_of(layout.obstacles, isOffBoard, &BodyDef::position))
        return "an obstacle is off the board";
    return {};
}

} // namespace

/// Returns the levels of a file. If the file is invalid, returns only the reason, in `problem`.
Reading<std::vector<LevelObjectClass>> readLevels(std::string_view text) {
    auto levels = readRecordText<std::vector<LevelObjectClass>>(text);
    auto reject = [&](std::string problem) {
        levels.reset();
        levels.problem = std::move(problem);
        return levels;
    };
    if (levels && int(levels->size()) < LevelNumbers::BlockSize)
        return reject("the file has no complete block of levels");
    for (size_t i = 0; levels && i < levels->size(); ++i)
        if (auto problem = findProblem((*levels)[i]); !problem.empty())
            return reject("position " + std::to_string(i) + ": " + problem);
    return levels;
}
