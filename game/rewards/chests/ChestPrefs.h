#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

/// The slots whose chests the player hasn't seen yet. Each slot is one digit of the text.
extern const Pref<std::string> RewardedSlotList;
extern const Pref<int> NewestChest;         // highest chest number so far; a higher one is new
extern const Pref<std::string> ChestInHand; // the chest whose cards the player hasn't all seen

extern const PrefTable chestRows;

} // namespace Prefs
