#pragma once

#include "shared/prefs/Pref.h"

// Preferences for power aims: whether they are available, and their price.
namespace Prefs {

extern const Pref<bool> IsPowerUp_Active;
extern const Pref<bool> PowerUPOn;              // whether the button is shown
extern const Pref<int> PowerUp_Striker_Collect; // players with fewer power aims are offered more
extern const Pref<int> PowerUp_Striker_use;     // uses allowed in one offline match
extern const Pref<std::string> Gem_Use_List;    // online: price in gems of each further use
extern const Pref<int> Last_Used_Gem_Index;
extern const Pref<std::string> PowerAimTurn; // the online turn for which a power aim was last bought
extern const Pref<std::string> PowerUp_AB_Test;
extern const Pref<std::string> Pending_PowerUp; // uses stored by game versions that had no `Claims`

extern const PrefTable aimRows;

} // namespace Prefs
