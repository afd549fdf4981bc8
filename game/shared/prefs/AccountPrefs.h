#pragma once

#include "records/XpMap.h"
#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/PrefsRow.h"

// Who plays, and what they have reached.
// clang-format off
PREF_TABLE(Prefs, accountRows,
    (std::string, PlayerInfo, "authUser") // AuthUser
    (std::string, PlayerStats, "nodeY", DefaultPlayerStats) // UserStats_Node
    (std::string, OldPlayerStats, "nodeY", DefaultPlayerStats)
    (std::string, PlayerName, "PlayerName")
    (std::string, PlayerAvatarId, "PlayerAvatarId")
    (std::string, FcmToken, "fcm_token", "", {.secret = true}) // where push messages reach this device
    (std::string, isFcmTokenRegister, "isfcm_tokenRegister") // "1" once the server has the token
    (std::string, LastTokenRefreshDay, "fcmSetTime") // Unix milliseconds; of older versions, date and time
    (int, FcmTokenResetMinDays, "fcm_resetToken_days", 7)
    (std::string, AppleUserId, "AppleUserId")
    (std::string, MapUser, "MapUser_u", "1") // "1" while the social-network id has to be mapped to the user id
    (std::string, AppleMapUser, "AppleMapUser", "1")
    (std::string, CountryData, "CountryData")
    (std::string, SetDatabaseId, "databaseid")
    (int, FirstInstall, "firstinstall", 1) // 1 until a language is confirmed

    // --- Experience

    (std::string, XpMap, "xp2", DefaultXpMap) // {level: XP needed}

    // --- Windows of a day: when they opened (date and time), and the player's count then

    (std::string, LastSavedSoloDate, "daily_solo_count_date")
    (int, TodaySoloCountAtDayStart, "daily_solo_count", 0)
    (std::string, LastSavedChallengeDate, "daily_chlng_count_date")
    (int, TodayChallengeCountAtDayStart, "daily_chlng_count", 0)
)
// clang-format on

namespace Prefs {

/// Before a sign-in: clears the device unless its player signed in with that provider (`AuthUser::Apple`...).
/// A record that can't be read is nobody's.
void deleteData(std::string_view provider);
/// Removes what belongs to the player who leaves.
void deleteOldUserData();

} // namespace Prefs
