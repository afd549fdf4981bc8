#pragma once

#include "Waves.h"

#include <vector>

/// Describes a clip of the game: its name, and how the clip is created.
struct ClipRecipe {
    const char* name;
    double loud; ///< loudness in LUFS; the app plays most clips at full volume, and a few much more quietly
    enum Kind { Mono, Stereo, Loop, Music } kind;
    int takes; ///< number of variants, for clips that are often repeated
    Sound (*make)(SoundRandom&);
};

extern const std::vector<ClipRecipe> effects, music;
