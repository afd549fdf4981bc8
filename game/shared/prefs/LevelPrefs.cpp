#include "shared/prefs/LevelPrefs.h"

#include "shared/Constants.h"
#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, levelRows,
    (std::string, LevelData, "lfJ1")
    (int, FileVersion, "lfJ_v", Constants::DefaultFileVersion)
    (std::string, FileName, "level_file_name", "level6.txt")
    (std::string, LevelPlayerStats, "levelplayerstats")
    (std::string, LevelStats, "levelStatsCached")
    (std::string, LevelGameOverAb, "levelGameOverAb", "A")
    (bool, IsSuperShotActive, "isSuperShotActive", true)
    (bool, IsSuperShotVersion, "isSuperShotVersion", false)
    (std::string, GetCurrentDateSuperShot, "getCurrentDateSuperShot")
    (std::string, OwnedTrickShots, "ownedTrickShots", "", {.perServer = true, .lifetime = Until::SignOut})
    (int, LevelEntryFirstTime, "LevelEntryFirstTime", -1)
    (int, LevelCompletionFirstTime, "LevelCompletionFirstTime", -1)
    (bool, AreShotsOwed, "owed_shots", false, {.perUser = true})
)
// clang-format on
