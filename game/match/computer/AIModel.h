#pragma once

#include "records/GameTypes.h"

/// Settings for one strength of the computer: how thoroughly it searches for shots, and how precisely it
/// plays them.
struct AIModel {
    AITier tier;
    /// Step between the angles that the search tries, in degrees.
    float sweepInterval;
    /// Largest angle that the search tries to either side of a straight shot, in degrees.
    float sweepHalfWidth;
    /// True if the computer also tries shots off a rail.
    bool considerRebound;
    /// True if the search checks the striker's whole path, before and after it hits the token. Without this
    /// check, some shots miss the token or end with the striker in a pocket.
    bool useAdvancedPrecision;
    /// Largest random error of the aim, in degrees. Without an error, nearly all shots would succeed, and all
    /// strengths would seem the same.
    float maxAimError;

    /// Returns null for strengths that don't search for shots.
    static const AIModel* of(AITier tier);
};

inline constexpr AIModel AIModels[] = {
    {.tier = AITier::EASY,
     .sweepInterval = 10,
     .sweepHalfWidth = 40,
     .considerRebound = false,
     .useAdvancedPrecision = false,
     .maxAimError = 4},
    {.tier = AITier::MEDIUM,
     .sweepInterval = 10,
     .sweepHalfWidth = 45,
     .considerRebound = true,
     .useAdvancedPrecision = false,
     .maxAimError = 1.5f},
    {.tier = AITier::HARD,
     .sweepInterval = 2.5f,
     .sweepHalfWidth = 50,
     .considerRebound = true,
     .useAdvancedPrecision = true,
     .maxAimError = 0},
};

inline const AIModel* AIModel::of(AITier tier) {
    for (auto& model : AIModels)
        if (model.tier == tier) return &model;
    return nullptr;
}
