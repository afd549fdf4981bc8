#pragma once

#include "rules/LevelRules.h"

#include <vector>

/// Decides which tokens the booster `Glove` can take off the board. It never takes the queen or the token
/// that touched the glove.
class GloveChoice {
public:
    explicit GloveChoice(int touching) : touching(touching) {}

    /// Selects the tokens from which `candidates` chooses: those that lay still when a token touched the
    /// glove. If all tokens moved at that time, selects the first that stop. If all selected tokens have
    /// fallen into pockets, selects again.
    ///
    /// Call this in each frame, from the touch until nothing moves.
    void watch(Tokens::Board inPlay, Tokens::Board resting);
    /// Returns the tokens that the glove can take. Call this when nothing moves, but before the rules process
    /// the end of the shot. If the list is empty, the glove takes nothing.
    std::vector<int> candidates(const LevelRules& level) const;

private:
    int touching;
    Tokens::Board watched;
};
