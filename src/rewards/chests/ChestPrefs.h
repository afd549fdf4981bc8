#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, chestRows,
    (std::string, RewardedSlotList, "r_Slot") // slots that the last match has filled, one digit each
    (std::string, ChestInHand, "openingChest") // the chest whose cards the player hasn't all seen
    (std::string, ChestVideo, "chestVideo") // a video that he has watched for one, until the server has counted it
)
// clang-format on
