#include "rewards/chests/ChestPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, chestRows,
    (std::string, RewardedSlotList, "r_Slot")
    (int, NewestChest, "newestChest", 0)
    (std::string, ChestInHand, "openingChest")
    (std::string, Chests, "chests", "", {.perServer = true, .lifetime = Until::SignOut})
)
// clang-format on
