#pragma once

#include "shared/prefs/Pref.h"

// Preferences for online matches and the connection, and switches for what the app logs about them.
namespace Prefs {

extern const Pref<int> SearchTime; // this time and the following ones are in seconds
extern const Pref<int> StuckMoveTime;
extern const Pref<int> StuckSkipTime;
extern const Pref<float> TimeBetweenStrikerUpdates;
extern const Pref<std::string> Strikers;
extern const Pref<int> Selected_BetID; // bet of the current or last match
extern const Pref<int> Default_Bet;
extern const Pref<bool> IsGold; // true if the current match is in the gold room
extern const Pref<bool> IsCoinAnimationDone;
extern const Pref<bool> IsTokenToastShow; // true if the player was told their colour in the last match
extern const Pref<bool> Chat_LogStatus;
extern const Pref<std::string> LastChatData; // messages that were already shown, by database node

// --- Logging and connection

extern const Pref<bool> OnlineGameBigQueryStatus;
extern const Pref<bool> OfflineGameBigQueryStatus;
extern const Pref<bool> CanSendGameLaunchData;
extern const Pref<std::string> Ping;

extern const PrefTable onlineRows;

} // namespace Prefs
