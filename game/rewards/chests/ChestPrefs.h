#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

/// slots with a chest that he hasn't seen there, one digit each
extern const Pref<std::string> RewardedSlotList;
extern const Pref<int> NewestChest;         // its number: a higher one has just been won
extern const Pref<std::string> ChestInHand; // the chest whose cards the player hasn't all seen

extern const PrefTable chestRows;

} // namespace Prefs
