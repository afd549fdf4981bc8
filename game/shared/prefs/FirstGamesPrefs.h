#pragma once

#include "shared/prefs/PrefsRow.h"

// The lessons and the first match.
// clang-format off
PREF_TABLE(Prefs, firstGamesRows,
    (bool, canShowTutorial, "canShowTutorial", true)
    (bool, canShowTutorial2, "canShowTutorial2", true)
    (std::string, TutorialAB, "tutorialAB", "A")
    (bool, TutorialSession, "tut_s", false) // in the first online match, whose events are counted
    (bool, EnableTutorials, "e_tut", false) // developers replay the tutorials
    (int, FTU_2_Gameplay, "ftu_gp", 3) // stage of the first match, whose events are counted: 0 is before it
)
// clang-format on
