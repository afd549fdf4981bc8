#include "match/computer/ComputerPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, computerRows,
    (bool, IsLegacyAI, "IsLegacyAI", false)
    (::AITier, AITier, "_AI-Tier", ::AITier::MEDIUM, {.perUser = true})
    (::AITier, AITier2, "_AI-Tier-2", ::AITier::MEDIUM, {.perUser = true})
    (::AITier, AITierTesting, "_ai_tier_testing", ::AITier(-1))
)
// clang-format on
