#pragma once

#include "shared/prefs/Pref.h"

// Levels and the trick shot.
namespace Prefs {

extern const Pref<std::string> LevelData; // levels in place of any file's; the game stores none here
extern const Pref<int> FileVersion;
extern const Pref<std::string> FileName;
extern const Pref<std::string> LevelPlayerStats;
extern const Pref<std::string> LevelStats;
extern const Pref<std::string> LevelGameOverAb;
extern const Pref<bool> IsSuperShotActive;
extern const Pref<bool> IsSuperShotVersion; // first-run events are counted
extern const Pref<std::string> GetCurrentDateSuperShot;
extern const Pref<int> LevelEntryFirstTime;      // highest level whose first start was reported
extern const Pref<int> LevelCompletionFirstTime; // the same for its first win
extern const Pref<bool> AreShotsOwed;            // a video's: for the next level that he loses

extern const PrefTable levelRows;

} // namespace Prefs
