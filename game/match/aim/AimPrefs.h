#pragma once

#include "shared/prefs/Pref.h"

// Power aims: whether there are any, and what they cost.
namespace Prefs {

extern const Pref<bool> IsPowerUp_Active;
extern const Pref<bool> PowerUPOn;              // whether the button shows at all
extern const Pref<int> PowerUp_Striker_Collect; // a smaller stock may be offered more
extern const Pref<int> PowerUp_Striker_use;     // in one offline match
extern const Pref<std::string> Gem_Use_List;    // price of the n-th use online
extern const Pref<int> Last_Used_Gem_Index;
extern const Pref<std::string> PowerUp_AB_Test;
extern const Pref<std::string> Pending_PowerUp; // uses from before `Claims` kept them

extern const PrefTable aimRows;

} // namespace Prefs
