#include "match/aim/AimPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, aimRows,
    (bool, IsPowerUp_Active, "powerUp_active", false)
    (bool, PowerUPOn, "powerUpOn", false)
    (int, PowerUp_Striker_Collect, "powerUp_collect", 3)
    (int, PowerUp_Striker_use, "powerUp_use", 1)
    (std::string, Gem_Use_List, "gem_use_list",
     "2,5,10,20,50,50,50,50,50,50,"
     "70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,"
     "70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70,70")
    (int, Last_Used_Gem_Index, "lastGemIndex", 0)
    (std::string, PowerUp_AB_Test, "powerUp_ab_test", "B")
    (std::string, Pending_PowerUp, "pending_powerup")
    (std::string, PowerAimTurn, "power_aim_turn")
)
// clang-format on
