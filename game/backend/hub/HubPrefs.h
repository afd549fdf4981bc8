#pragma once

#include "shared/prefs/Pref.h"

// How far the server and this device agree.
namespace Prefs {

extern const Pref<bool> IsAndroidIdSynced;
/// the account whose stats record has been merged into the stored one
extern const Pref<std::string> StatsLoadedFor;
extern const Pref<bool> IsSoloUnsent; // changed here, and not known to be kept there
extern const Pref<bool> IsCampaignUnsent;
extern const Pref<bool> HasSignedOut;      // the player chooses the next account himself
extern const Pref<std::string> LastServer; // whose records are the stored ones

extern const PrefTable hubRows;

} // namespace Prefs
