#include "backend/hub/HubPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, hubRows,
    (bool, IsAndroidIdSynced, "IsAndroidIdSynced", false, {.perServer = true})
    (std::string, StatsLoadedFor, "statsLoadedFor", "", {.perServer = true, .lifetime = Until::SignOut})
    (std::string, SoloInCommon, "commonSolo", "", {.perServer = true, .lifetime = Until::SignOut})
    (std::string, CampaignInCommon, "commonCampaign", "", {.perServer = true, .lifetime = Until::SignOut})
    (std::string, WornInCommon, "commonWorn", "", {.perServer = true, .lifetime = Until::SignOut})
    (bool, HasSignedOut, "signedOut", false, {.perServer = true})
    (std::string, LastServer, "lastServer")
)
// clang-format on
