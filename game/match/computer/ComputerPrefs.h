#pragma once

#include "shared/prefs/Pref.h"

enum class AITier : int32_t;

// How well the computer plays.
namespace Prefs {

extern const Pref<bool> IsLegacyAI;
extern const Pref<::AITier> AITier;
extern const Pref<::AITier> AITier2;       // of team-up matches
extern const Pref<::AITier> AITierTesting; // -1: none chosen

extern const PrefTable computerRows;

} // namespace Prefs
