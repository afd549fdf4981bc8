#pragma once

#include "shared/prefs/PrefsRow.h"

// Online matches, the connection, and what is logged of both.
// clang-format off
PREF_TABLE(Prefs, onlineRows,
    (int, SearchTime, "serach_time", 38) // times in seconds
    (int, StuckMoveTime, "StuckMoveTime", 7)
    (int, StuckSkipTime, "StuckSkipTime", 7)
    (float, TimeBetweenStrikerUpdates, "strikerUpdateInterval", 5)
    (std::string, Strikers, "strickerList")
    (int, Selected_BetID, "bet_id", 1) // of the current or last match
    (int, Default_Bet, "default_bet_id", 3)
    (bool, IsGold, "isgold", true) // the current match is one of the gold mode
    (bool, IsCoinAnimationDone, "iscoinanim", false)
    (bool, IsTokenToastShow, "tokentaost", false)
    (bool, Chat_LogStatus, "chat_log", false)
    (std::string, LastChatData, "ldata") // lines already shown, by their node

    // --- Logging and connection

    (bool, OnlineGameBigQueryStatus, "on_game_logging", true)
    (bool, OfflineGameBigQueryStatus, "off_game_logging", true)
    (bool, CanSendGameLaunchData, "canSendGameLaunchData", true)
    (std::string, Ping, "ping", R"({"status":1,"PingTime":30,"fair":50,"poor":100})")
)
// clang-format on
