#pragma once

#include "shared/prefs/Pref.h"

// The weekly league.
namespace LeaguePrefs {

extern const Pref<bool> LeagueIsOn;
extern const Pref<int> RequiredLeagueLevel;
extern const Pref<std::string> League_config_data; // percent who move, and gems by tier and rank
extern const Pref<std::string> LeagueStatusJson;   // the server's switch, as it was last told
extern const Pref<int> LeagueClearId;              // of the last time that devices had to forget the rest
extern const Pref<std::string> LeagueCurrentData;  // the player's place in this week's league
extern const Pref<std::string> LastLeagueRewarded; // the last week whose result he has seen

extern const PrefTable rows;

} // namespace LeaguePrefs
