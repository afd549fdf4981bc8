#pragma once

#include "shared/prefs/Pref.h"

// The lessons and the first match.
namespace Prefs {

extern const Pref<bool> canShowTutorial;
extern const Pref<bool> canShowTutorial2;
extern const Pref<std::string> TutorialAB;
extern const Pref<bool> TutorialSession; // in the first online match, whose events are counted
extern const Pref<bool> EnableTutorials; // developers replay the tutorials
extern const Pref<int> FTU_2_Gameplay;   // stage of the first match, whose events are counted: 0 is before it

extern const PrefTable firstGamesRows;

} // namespace Prefs
