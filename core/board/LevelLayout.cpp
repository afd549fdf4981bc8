#include "board/LevelLayout.h"

#include "board/LevelObjectClass.h"

#include <algorithm>

namespace {
constexpr float ObstacleRadii[] = {0.12f, 0.2f, 0.3f};
} // namespace

int LevelLayout::obstacleSize(const BodyDef& obstacle) {
    return int(std::ranges::find(ObstacleRadii, obstacle.radius) - ObstacleRadii) + 1;
}

LevelLayout::LevelLayout(const LevelObjectClass& level) {
    constexpr std::string_view Colours[] = {"Black", "White", "Queen"}; // in the order of `Tokens::kindOf`

    // Each item gets the first unused token of its colour.
    for (auto& item : level.coinsList)
        for (size_t token = 0; token < tokens.size(); ++token)
            if (!tokens.test(token) && Colours[Tokens::kindOf(int(token))] == item.coinColor) {
                tokens.set(token);
                // In the level file, the `z` of each token is too small by `TokenShift`.
                tokenPositions[token] = {item.x, item.z + LevelCoinClass::TokenShift};
                break;
            }
    for (auto& item : level.obstacleList)
        for (int size = 1; size <= 3; ++size)
            if (item.coinColor == "obstacle_" + std::to_string(size))
                obstacles.push_back({.radius = ObstacleRadii[size - 1],
                                     .position = {item.x, item.z},
                                     .fixed = true,
                                     .material = BoardSheet::RailMaterial,
                                     .tag = Tag::Obstacle,
                                     .layers = BodyLayer::Obstacle});
}
