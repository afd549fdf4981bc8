#pragma once

#include "shared/prefs/Pref.h"

// How far the server and this device agree.
namespace Prefs {

extern const Pref<bool> IsAndroidIdSynced;
/// the account whose stats record has been merged into the stored one
extern const Pref<std::string> StatsLoadedFor;
/// of what each device changes by itself, how the account's record and this device last agreed
extern const Pref<std::string> SoloInCommon, CampaignInCommon, WornInCommon;
extern const Pref<bool> HasSignedOut;      // the player chooses the next account himself
extern const Pref<std::string> LastServer; // whose records are the stored ones

extern const PrefTable hubRows;

} // namespace Prefs
