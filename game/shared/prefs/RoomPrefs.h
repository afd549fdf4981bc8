#pragma once

#include "shared/prefs/Pref.h"

// Preferences for bet rooms, private rooms, and game modes that are only open at certain hours.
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
extern const Pref<bool> IsPrivateModeJoined; // true while the player is in a private room
extern const Pref<std::string> OldRoom;      // "room id,bet id" of the room that the player has created
extern const Pref<bool> backFromShareCode;   // true if home has to offer the choice of a bet again
extern const Pref<int> IsComingFromBetRoom;  // 1 after visiting the cities for two players, 2 for four

// --- Game modes with opening hours

extern const Pref<std::string> GoldModePrefs;   // `GoldRoomData` record
extern const Pref<std::string> FreestyleConfig; // `LiveMatchConfig` record
extern const Pref<std::string> FreestyleConfig2;
extern const Pref<std::string> CarromConfig2;
extern const Pref<std::string> DiscpoolConfig;
extern const Pref<std::string> DiscpoolConfig2;
extern const Pref<std::string> IsGoldModeNotifyMe;  // day on which reminders were last scheduled
extern const Pref<std::string> GoldModeChannelList; // ids of scheduled reminders, each followed by a comma
extern const Pref<std::string> GoldModePopupShownLastDate;
extern const Pref<std::string> GoldModeLimitedStartTime;
extern const Pref<std::string> GoldModeLimitedEndTime;
extern const Pref<bool> IsGoldActive;
extern const Pref<int> GoldUnlockLevel;

extern const PrefTable roomRows;

/// Returns the bet table as JSON text.
inline std::string GetBetData() { return Bets; }

} // namespace Prefs
