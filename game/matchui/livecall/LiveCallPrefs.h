#pragma once

#include "shared/prefs/PrefsRow.h"

// The prompt that leads from offline to online.
// clang-format off
PREF_TABLE(Prefs, liveCallRows,
    (std::string, OfflineToOnline, "oo_cnf",
     R"({"msg":0,"minShot":3,"maxShot":10,"reqCoins":15000,"time":20,"intervalHrs":24})")
    (std::string, LastNotificationShownTime, "oofNotifShowTme") // the same prompt; date and time, empty: never
    (bool, IsOnlineNotifactionUsersEventLogged, "Online_notif_users", false)
    (int, InitialSpriteIndex, "InitialSpriteIndex", -1) // pictures of the prompt that leads from offline to online
    (int, CurrentSpriteIndex, "CurrentSpriteIndex", -1)
)
// clang-format on
