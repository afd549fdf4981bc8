#pragma once

#include "rules/LevelRules.h"

#include <vector>

/// Which tokens a glove may take: never the queen, nor the token that touched it.
class GloveChoice {
public:
    explicit GloveChoice(int touching) : touching(touching) {}

    /// Told from the touch until all rests. It has its eye on those that lay still at the touch, or else on
    /// the first that stops; when all of these have fallen into pockets, it looks again.
    void watch(Tokens::Board inPlay, Tokens::Board resting);
    /// When all rests, before the rules have heard that the shot is over. With none it gives up.
    std::vector<int> candidates(const LevelRules& level) const;

private:
    int touching;
    Tokens::Board watched;
};
