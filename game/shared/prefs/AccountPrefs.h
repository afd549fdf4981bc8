#pragma once

#include "records/XpMap.h"
#include "shared/prefs/Pref.h"

// Who plays, and what they have reached.
namespace Prefs {

extern const Pref<std::string> PlayerInfo;  // AuthUser
extern const Pref<std::string> PlayerStats; // UserStats_Node
extern const Pref<std::string> OldPlayerStats;
extern const Pref<std::string> PlayerName;
extern const Pref<std::string> PlayerAvatarId;
extern const Pref<std::string> FcmToken;            // where push messages reach this device
extern const Pref<std::string> isFcmTokenRegister;  // "1" once the server has the token
extern const Pref<std::string> LastTokenRefreshDay; // date and time
extern const Pref<int> FcmTokenResetMinDays;
extern const Pref<std::string> AppleUserId;
extern const Pref<std::string> MapUser; // "1" while the social-network id has to be mapped to the user id
extern const Pref<std::string> AppleMapUser;
extern const Pref<std::string> CountryData;
extern const Pref<std::string> SetDatabaseId;
extern const Pref<int> FirstInstall; // 1 until a language is confirmed

// --- Experience

extern const Pref<std::string> XpMap; // {level: XP needed}

// --- Windows of a day: when they opened (date and time), and the player's count then

extern const Pref<std::string> LastSavedSoloDate;
extern const Pref<int> TodaySoloCountAtDayStart;
extern const Pref<std::string> LastSavedChallengeDate;
extern const Pref<int> TodayChallengeCountAtDayStart;

extern const PrefTable accountRows;

/// Before a sign-in: clears the device unless its player signed in with that provider (`AuthUser::Apple`...).
/// A record that can't be read is nobody's.
void deleteData(std::string_view provider);
/// Removes what belongs to the player who leaves.
void deleteOldUserData();

} // namespace Prefs
