#pragma once

#include "shared/prefs/Pref.h"

// The weekly league.
namespace LeaguePrefs {

extern const Pref<bool> LeagueIsOn;
extern const Pref<int> RequiredLeagueLevel;
extern const Pref<std::string> League_config_data; // percent who move, and gems by tier and rank

extern const PrefTable rows;

} // namespace LeaguePrefs
