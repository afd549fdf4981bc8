#pragma once

#include "shared/prefs/Pref.h"

// Bet rooms, private rooms, and the modes that are open at certain hours.
namespace Prefs {

extern const Pref<std::string> Bets;
extern const Pref<std::string> BetsCityActive;
extern const Pref<std::string> BetsCityActive2VS2;
extern const Pref<std::string> BetsCityActiveFreestyle;
extern const Pref<std::string> BetsCityActiveFreestyle2VS2;
extern const Pref<std::string> BetsCityActiveDiscpool;
extern const Pref<std::string> BetsCityActiveDiscpool2VS2;
extern const Pref<std::string> Bets_Private_Active;
extern const Pref<std::string> Bets_Private_Active_2VS2;
extern const Pref<std::string> Bets_Private_Freestyle_Active;
extern const Pref<std::string> Bets_Private_Freestyle_Active_2VS2;
extern const Pref<std::string> Bets_Private_Discpool_Active;
extern const Pref<std::string> Bets_Private_Discpool_Active_2VS2;
extern const Pref<std::string> Bets_2_Active;
extern const Pref<std::string> BetCities;
extern const Pref<bool> IsCityBetActive;
extern const Pref<bool> IsBetRoomActive;
extern const Pref<bool> IsMultiplayerActive;
extern const Pref<bool> IsPrivateActive;
extern const Pref<bool> Is2VS2Active;
extern const Pref<bool> IsTeamUPActive;
extern const Pref<bool> IsPrivateModeJoined; // sits in a private room
extern const Pref<std::string> OldRoom;      // "room id,bet id" of the room this player made
extern const Pref<bool> backFromShareCode;   // he has left it: home opens the choice of its bet again
extern const Pref<int> IsComingFromBetRoom;  // has just left the cities of two (1) or of four (2)

// --- Timed modes

extern const Pref<std::string> GoldModePrefs;   // GoldRoomData
extern const Pref<std::string> FreestyleConfig; // LiveMatchConfig
extern const Pref<std::string> FreestyleConfig2;
extern const Pref<std::string> CarromConfig2;
extern const Pref<std::string> DiscpoolConfig;
extern const Pref<std::string> DiscpoolConfig2;
extern const Pref<std::string> IsGoldModeNotifyMe;  // day of the last scheduling
extern const Pref<std::string> GoldModeChannelList; // scheduled reminders, each followed by a comma
extern const Pref<std::string> GoldModePopupShownLastDate;
extern const Pref<std::string> GoldModeLimitedStartTime;
extern const Pref<std::string> GoldModeLimitedEndTime;
extern const Pref<bool> IsGoldActive;
extern const Pref<int> GoldUnlockLevel;

extern const PrefTable roomRows;

/// The bet table's text.
inline std::string GetBetData() { return Bets; }

} // namespace Prefs
