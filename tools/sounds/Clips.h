#pragma once

#include "Waves.h"

#include <vector>

/// A clip of the game: what it is called and how it is made.
struct ClipRecipe {
    const char* name;
    double loud; ///< in LUFS; the game plays most clips at full volume, a few far below it
    enum Kind { Narrow, Wide, Loop, Music } kind;
    int takes; ///< how often it is made anew, for clips that are heard many times in a row
    Sound (*make)(Chance&);
};

extern const std::vector<ClipRecipe> effects, music;
