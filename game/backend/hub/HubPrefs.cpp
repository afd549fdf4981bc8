#include "backend/hub/HubPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, hubRows,
    (bool, IsAndroidIdSynced, "IsAndroidIdSynced", false)
    (std::string, StatsLoadedFor, "statsLoadedFor")
    (bool, IsSoloUnsent, "soloUnsent", false)
    (bool, IsCampaignUnsent, "campaignUnsent", false)
    (bool, HasSignedOut, "signedOut", false)
    (std::string, LastServer, "lastServer")
)
// clang-format on
