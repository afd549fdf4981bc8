#pragma once

#include "shared/prefs/PrefsRow.h"

// How well the computer plays.
// clang-format off
PREF_TABLE(Prefs, computerRows,
    (bool, IsLegacyAI, "IsLegacyAI", false)
    (::AITier, AITier, "_AI-Tier", ::AITier::MEDIUM, {.perUser = true})
    (::AITier, AITier2, "_AI-Tier-2", ::AITier::MEDIUM, {.perUser = true}) // of team-up matches
    (::AITier, AITierTesting, "_ai_tier_testing", ::AITier(-1)) // -1: none chosen
)
// clang-format on
