#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, chestRows,
    (std::string, RewardedSlotList, "r_Slot") // slots with a chest that he hasn't seen there, one digit each
    (int, NewestChest, "newestChest", 0) // its number: a higher one has just been won
    (std::string, ChestInHand, "openingChest") // the chest whose cards the player hasn't all seen
    (std::string, ChestVideo, "chestVideo") // a video for one that an older version owed him
)
// clang-format on
