#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the campaign's levels and the trick shot.
namespace Prefs {

extern const Pref<std::string> LevelData; // replaces the level file's data; the game itself never sets it
extern const Pref<int> FileVersion;
extern const Pref<std::string> FileName;
extern const Pref<std::string> LevelPlayerStats;
extern const Pref<std::string> LevelStats;
extern const Pref<std::string> LevelGameOverAb;
extern const Pref<bool> IsSuperShotActive;
extern const Pref<bool> IsSuperShotVersion; // true after the event for users of trick shots was logged
extern const Pref<std::string> GetCurrentDateSuperShot;
extern const Pref<std::string> OwnedTrickShots;  // the player's free and bought trick shots
extern const Pref<int> LevelEntryFirstTime;      // highest level whose first start was logged
extern const Pref<int> LevelCompletionFirstTime; // highest level whose first win was logged
extern const Pref<bool> AreShotsOwed;            // a watched video gives extra shots in the next lost level

extern const PrefTable levelRows;

} // namespace Prefs
