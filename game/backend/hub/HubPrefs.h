#pragma once

#include "shared/prefs/PrefsRow.h"

// How far the server and this device agree.
// clang-format off
PREF_TABLE(Prefs, hubRows,
    (bool, IsAndroidIdSynced, "IsAndroidIdSynced", false)
    (std::string, StatsLoadedFor, "statsLoadedFor") // the account whose stats record has been merged into the stored one
    (bool, IsSoloUnsent, "soloUnsent", false) // changed here, and not known to be kept there
    (bool, IsCampaignUnsent, "campaignUnsent", false)
    (bool, HasSignedOut, "signedOut", false) // the player chooses the next account himself
    (std::string, LastServer, "lastServer") // whose records are the stored ones
)
// clang-format on
