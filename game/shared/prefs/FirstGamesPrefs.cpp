#include "shared/prefs/FirstGamesPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, firstGamesRows,
    (bool, canShowTutorial, "canShowTutorial", true)
    (bool, canShowTutorial2, "canShowTutorial2", true)
    (std::string, TutorialAB, "tutorialAB", "A")
    (bool, TutorialSession, "tut_s", false)
    (bool, EnableTutorials, "e_tut", false)
    (int, FTU_2_Gameplay, "ftu_gp", 3)
)
// clang-format on
