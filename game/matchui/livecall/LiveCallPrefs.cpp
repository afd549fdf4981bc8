#include "matchui/livecall/LiveCallPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, liveCallRows,
    (std::string, OfflineToOnline, "oo_cnf",
     R"({"msg":0,"minShot":3,"maxShot":10,"reqCoins":15000,"time":20,"intervalHrs":24})")
    (std::string, LastNotificationShownTime, "oofNotifShowTme")
    (bool, IsOnlineNotifactionUsersEventLogged, "Online_notif_users", false)
    (int, InitialSpriteIndex, "InitialSpriteIndex", -1)
    (int, CurrentSpriteIndex, "CurrentSpriteIndex", -1)
)
// clang-format on
