#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the weekly league.
namespace LeaguePrefs {

extern const Pref<bool> LeagueIsOn;
extern const Pref<int> RequiredLeagueLevel;
extern const Pref<std::string> League_config_data; // percent of players who move up or down, and gem rewards
extern const Pref<std::string> LeagueStatusJson;   // the server's switch for leagues, as last received
extern const Pref<int> LeagueClearId;              // id of the server's last order to delete league data
extern const Pref<std::string> LeagueCurrentData;  // the player's group in this week's league
extern const Pref<std::string> LastLeagueRewarded; // last week whose result the player has seen

extern const PrefTable rows;

} // namespace LeaguePrefs
