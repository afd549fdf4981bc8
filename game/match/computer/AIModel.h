#pragma once

#include "records/GameTypes.h"

/// What makes a strength: how widely and finely it looks for shots, and how well it plays them.
struct AIModel {
    AITier tier;
    /// Between two cuts that are tried, degrees.
    float sweepInterval;
    /// How far off a straight push it still tries one, to either side.
    float sweepHalfWidth;
    /// May play off a rail.
    bool considerRebound;
    /// Follows the striker on each way, to the token and on. The others take some that end elsewhere, or in a
    /// pocket.
    bool useAdvancedPrecision;
    /// How far its hand may stray from the aim, degrees. A shot that was found would nearly always fall, and
    /// nobody would notice which strength plays.
    float unsteadiness;

    /// Null for strengths that don't search.
    static const AIModel* of(AITier tier);
};

inline constexpr AIModel AIModels[] = {
    {AITier::EASY, 10, 40, false, false, 4},
    {AITier::MEDIUM, 10, 45, true, false, 1.5f},
    {AITier::HARD, 2.5f, 50, true, true, 0},
};

inline const AIModel* AIModel::of(AITier tier) {
    for (auto& model : AIModels)
        if (model.tier == tier) return &model;
    return nullptr;
}
