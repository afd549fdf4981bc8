#include "shared/prefs/OnlinePrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, onlineRows,
    (int, SearchTime, "serach_time", 38)
    (int, StuckMoveTime, "StuckMoveTime", 7)
    (int, StuckSkipTime, "StuckSkipTime", 7)
    (float, TimeBetweenStrikerUpdates, "strikerUpdateInterval", 5)
    (std::string, Strikers, "strickerList")
    (int, Selected_BetID, "bet_id", 1)
    (int, Default_Bet, "default_bet_id", 3)
    (bool, IsGold, "isgold", true)
    (bool, IsCoinAnimationDone, "iscoinanim", false)
    (bool, IsTokenToastShow, "tokentaost", false)
    (bool, Chat_LogStatus, "chat_log", false)
    (std::string, LastChatData, "ldata")

    (bool, OnlineGameBigQueryStatus, "on_game_logging", true)
    (bool, OfflineGameBigQueryStatus, "off_game_logging", true)
    (bool, CanSendGameLaunchData, "canSendGameLaunchData", true)
    (std::string, Ping, "ping", R"({"status":1,"PingTime":30,"fair":50,"poor":100})")
)
// clang-format on
