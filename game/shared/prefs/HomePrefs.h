#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the home screen.
namespace Prefs {

extern const Pref<std::string> HomeScreenAB;
extern const Pref<std::string> Home_UI_AB;
extern const Pref<std::string> Home_Player_count_AB;
extern const Pref<std::string> player_count_display_interval; // update interval in minutes
extern const Pref<std::string> FloatingIconPrefs;
extern const Pref<std::string> PopupQueueData;
extern const Pref<std::string> Rating_go;
extern const Pref<bool> Reviewed;
extern const Pref<bool> HasSelectedNegativeRating;
extern const Pref<int> WhatsNewPopupData;
extern const Pref<std::string> MinVersion;
extern const Pref<std::string> BuildType;
extern const Pref<std::string> ShowQueenCallouts;
extern const Pref<int> FirstLaunch;
extern const Pref<int> LaunchCounter;
extern const Pref<std::string> player_count_display_run_nextTime; // Unix milliseconds; if empty, update now
extern const Pref<std::string> online_users_data;                 // last response of the player-count service

extern const PrefTable homeRows;

} // namespace Prefs
