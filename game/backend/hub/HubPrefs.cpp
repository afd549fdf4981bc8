#include "backend/hub/HubPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, hubRows,
    (bool, IsAndroidIdSynced, "IsAndroidIdSynced", false)
    (std::string, StatsLoadedFor, "statsLoadedFor")
    (std::string, SoloInCommon, "commonSolo")
    (std::string, CampaignInCommon, "commonCampaign")
    (std::string, WornInCommon, "commonWorn")
    (bool, HasSignedOut, "signedOut", false)
    (std::string, LastServer, "lastServer")
)
// clang-format on
