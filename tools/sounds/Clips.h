#pragma once

#include "Waves.h"

#include <vector>

/// Describes how the sound of a clip is stored, and how loud it is.
struct ClipFormat {
    double loudness; ///< in LUFS; the app plays most clips at full volume, and a few much more quietly
    enum Kind { Mono, Stereo, Loop, Music } kind = Mono;
    int variants = 1; ///< number of variants, for clips that are often repeated
};

/// Describes a clip of the game: its name, and the function that creates its sound.
struct ClipRecipe {
    const char* name;
    ClipFormat format;
    Sound (*create)(SoundRandom&);
};

extern const std::vector<ClipRecipe> effects, music;
