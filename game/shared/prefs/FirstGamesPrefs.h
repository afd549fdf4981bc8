#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the tutorials and the player's first match.
namespace Prefs {

extern const Pref<bool> canShowTutorial;
extern const Pref<bool> canShowTutorial2;
extern const Pref<std::string> TutorialAB;
extern const Pref<bool> TutorialSession; // true while a new player's first matches are logged
extern const Pref<bool> EnableTutorials; // true if developers can replay the tutorials
extern const Pref<int> FTU_2_Gameplay;   // last logged step of the first match, 1 to 3; 0 before the match

extern const PrefTable firstGamesRows;

} // namespace Prefs
