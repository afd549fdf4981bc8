#pragma once

#include "rules/LevelRules.h"

#include <vector>

/// Decides which tokens the booster `Glove` can take off the board. It never takes the queen or the token
/// that touched the glove.
class GloveChoice {
public:
    explicit GloveChoice(int touchingToken) : touchingToken(touchingToken) {}

    /// Marks the tokens that lie still as candidates for the glove. Later calls mark new candidates only if
    /// all earlier ones have been pocketed. Call this in each frame until nothing moves.
    void updateCandidates(Tokens::Board inPlay, Tokens::Board resting);
    /// Returns the tokens that the glove can take, or an empty list. Call this when nothing moves, before
    /// `LevelRules::shotOver`.
    std::vector<int> candidates(const LevelRules& level) const;

private:
    int touchingToken;
    Tokens::Board candidateTokens;
};
