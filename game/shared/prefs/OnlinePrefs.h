#pragma once

#include "shared/prefs/Pref.h"

// Online matches, the connection, and what is logged of both.
namespace Prefs {

extern const Pref<int> SearchTime; // times in seconds
extern const Pref<int> StuckMoveTime;
extern const Pref<int> StuckSkipTime;
extern const Pref<float> TimeBetweenStrikerUpdates;
extern const Pref<std::string> Strikers;
extern const Pref<int> Selected_BetID; // of the current or last match
extern const Pref<int> Default_Bet;
extern const Pref<bool> IsGold; // the current match is one of the gold mode
extern const Pref<bool> IsCoinAnimationDone;
extern const Pref<bool> IsTokenToastShow; // he has been told his colour in the last match
extern const Pref<bool> Chat_LogStatus;
extern const Pref<std::string> LastChatData; // lines already shown, by their node

// --- Logging and connection

extern const Pref<bool> OnlineGameBigQueryStatus;
extern const Pref<bool> OfflineGameBigQueryStatus;
extern const Pref<bool> CanSendGameLaunchData;
extern const Pref<std::string> Ping;

extern const PrefTable onlineRows;

} // namespace Prefs
