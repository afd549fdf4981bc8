#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

/// Slots with new chests that the player hasn't seen yet, for example "02" for slots 0 and 2.
extern const Pref<std::string> RewardedSlotList;
extern const Pref<int> NewestChest;         // highest chest number so far; a higher one is new
extern const Pref<std::string> ChestInHand; // the chest whose cards the player hasn't all seen
extern const Pref<std::string> Chests;      // `ChestSlotConfig` records by slot

extern const PrefTable chestRows;

} // namespace Prefs
