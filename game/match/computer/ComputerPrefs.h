#pragma once

#include "shared/prefs/Pref.h"

enum class AITier : int32_t;

// Preferences for the computer's strength.
namespace Prefs {

extern const Pref<bool> IsLegacyAI;
extern const Pref<::AITier> AITier;
extern const Pref<::AITier> AITier2;       // for team-up matches
extern const Pref<::AITier> AITierTesting; // chosen by developers; -1 for none

extern const PrefTable computerRows;

} // namespace Prefs
