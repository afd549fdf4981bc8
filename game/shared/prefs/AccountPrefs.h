#pragma once

#include "records/XpMap.h"
#include "shared/prefs/Pref.h"

// Preferences about the player's account and progress.
namespace Prefs {

extern const Pref<std::string> PlayerInfo;  // `AuthUser` record
extern const Pref<std::string> PlayerStats; // `UserStats_Node` record
extern const Pref<std::string> OldPlayerStats;
extern const Pref<std::string> PlayerName;
extern const Pref<std::string> PlayerAvatarId;
extern const Pref<std::string> FcmToken; // token with which the server sends push messages to this device
extern const Pref<std::string> isFcmTokenRegister;  // "1" after the server has received the token
extern const Pref<std::string> LastTokenRefreshDay; // date and time of the last token refresh
extern const Pref<int> FcmTokenResetMinDays;
extern const Pref<std::string> AppleUserId;
extern const Pref<std::string> MapUser; // "1" until the social-network id is linked to the user id
extern const Pref<std::string> AppleMapUser;
extern const Pref<std::string> CountryData;
extern const Pref<std::string> SetDatabaseId;
extern const Pref<int> FirstInstall; // 1 until the player has confirmed a language

// --- Experience

extern const Pref<std::string> XpMap; // experience needed for each level, by level number

// --- Daily counters: the date and time when the 24-hour window opened, and the player's total at that time

extern const Pref<std::string> LastSavedSoloDate;
extern const Pref<int> TodaySoloCountAtDayStart;
extern const Pref<std::string> LastSavedChallengeDate;
extern const Pref<int> TodayChallengeCountAtDayStart;

extern const PrefTable accountRows;

/// Called when a player signs in with `provider`. Deletes the previous player's data from the device if that
/// player used another provider.
void deleteData(std::string_view provider);
/// Deletes the data of the player who signs out.
void deleteOldUserData();

} // namespace Prefs
