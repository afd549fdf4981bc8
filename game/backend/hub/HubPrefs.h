#pragma once

#include "shared/prefs/Pref.h"

// Preferences about the data that the server and this device have synchronized.
namespace Prefs {

extern const Pref<bool> IsAndroidIdSynced;
/// id of the account whose statistics have been merged into those on this device
extern const Pref<std::string> StatsLoadedFor;
/// values at the last synchronization with the server: offline statistics, campaign, equipped items
extern const Pref<std::string> SoloInCommon, CampaignInCommon, WornInCommon;
/// True if the player has signed out. The player then chooses the next account, and no guest account is
/// created.
extern const Pref<bool> HasSignedOut;
extern const Pref<std::string> LastServer; // the stored records belong to this server

extern const PrefTable hubRows;

} // namespace Prefs
