#pragma once

#include "shared/Constants.h"
#include "shared/prefs/PrefsRow.h"

// Levels and the trick shot.
// clang-format off
PREF_TABLE(Prefs, levelRows,
    (std::string, LevelData, "lfJ1") // levels in place of any file's; the game stores none here
    (int, FileVersion, "lfJ_v", Constants::DefaultFileVersion)
    (std::string, FileName, "level_file_name", "level6.txt")
    (std::string, LevelPlayerStats, "levelplayerstats")
    (std::string, LevelStats, "levelStatsCached")
    (bool, AreShotsOwed, "owed_shots", false, {.perUser = true}) // a video's: for the next level that he loses
    (std::string, LevelGameOverAb, "levelGameOverAb", "A")
    (bool, IsSuperShotActive, "isSuperShotActive", true)
    (bool, IsSuperShotVersion, "isSuperShotVersion", false) // first-run events are counted
    (std::string, GetCurrentDateSuperShot, "getCurrentDateSuperShot")
    (int, LevelEntryFirstTime, "LevelEntryFirstTime", -1) // highest level whose first start was reported
    (int, LevelCompletionFirstTime, "LevelCompletionFirstTime", -1) // the same for its first win
)
// clang-format on
