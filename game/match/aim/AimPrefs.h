#pragma once

#include "shared/prefs/PrefsRow.h"

// Power aims: whether there are any, what they cost, and which are not paid yet.
// clang-format off
PREF_TABLE(Prefs, aimRows,
    (bool, IsPowerUp_Active, "powerUp_active", false)
    (bool, PowerUPOn, "powerUpOn", false) // whether the button shows at all
    (int, PowerUp_Striker_Collect, "powerUp_collect", 3) // a smaller stock may be offered more
    (int, PowerUp_Striker_use, "powerUp_use", 1) // in one offline match
    (std::string, Gem_Use_List, "gem_use_list", // price of the n-th use online
     "2,5,10,20,50,50,50,50,50,50,"
     "70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,"
     "70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70")
    (int, Last_Used_Gem_Index, "lastGemIndex", 0)
    (std::string, PowerUp_AB_Test, "powerUp_ab_test", "B")
    (std::string, Pending_PowerUp, "pending_powerup") // uses that the server has not confirmed
)
// clang-format on
