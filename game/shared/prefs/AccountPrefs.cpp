/*
 * Defines the account and progress preferences with their keys, defaults and traits, and deletes
 * player data when the account changes. The `lifetime` of a row decides when it goes: a sign-in
 * with another provider removes `NewProvider` rows, and a sign-out removes `SignOut` rows as well.
 * Both paths share `deletePreferences`, which also resets the statistics.
 */
#include "shared/prefs/AccountPrefs.h"

#include "records/AuthUser.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

// clang-format off
PREF_TABLE(Prefs, accountRows,
    (std::string, PlayerInfo, "authUser", "", {.perServer = true, .lifetime = Until::NewProvider})
    (std::string, PlayerStats, "nodeY", DefaultPlayerStats,
     {.perServer = true, .lifetime = Until::NewProvider})
    (std::string, OldPlayerStats, "nodeY", DefaultPlayerStats)
    (std::string, PlayerName, "PlayerName", "", {.lifetime = Until::NewProvider})
    (std::string, PlayerAvatarId, "PlayerAvatarId", "", {.lifetime = Until::NewProvider})
    (std::string, FcmToken, "fcm_token", "", {.perServer = true, .lifetime = Until::SignOut, .secret = true})
    (std::string, isFcmTokenRegister, "isfcm_tokenRegister", "", {.perServer = true})
    (std::string, LastTokenRefreshDay, "fcmSetTime", "", {.perServer = true})
    (int, FcmTokenResetMinDays, "fcm_resetToken_days", 7)
    (std::string, AppleUserId, "AppleUserId", "", {.perServer = true})
    (std::string, MapUser, "MapUser_u", "1", {.perServer = true, .lifetime = Until::SignOut})
    (std::string, AppleMapUser, "AppleMapUser", "1", {.perServer = true, .lifetime = Until::SignOut})
    (std::string, CountryData, "CountryData")
    (std::string, SetDatabaseId, "databaseid")
    (int, FirstInstall, "firstinstall", 1)

    (std::string, XpMap, "xp2", DefaultXpMap)

    (std::string, LastSavedSoloDate, "daily_solo_count_date")
    (int, TodaySoloCountAtDayStart, "daily_solo_count", 0)
    (std::string, LastSavedChallengeDate, "daily_chlng_count_date")
    (int, TodayChallengeCountAtDayStart, "daily_chlng_count", 0)
)
// clang-format on

namespace {

/// Deletes the player's statistics, and each preference that has one of these lifetimes.
void deletePreferences(std::initializer_list<Until> lifetimes) {
    SetPlayerStats({});
    // Rows with a lifetime outside the list keep their values. A change of provider alone, for
    // example, leaves `MapUser`, which lasts until `SignOut`.
    for (auto* row : prefsTables().rows())
        if (std::ranges::count(lifetimes, row->traits.lifetime)) row->remove();
}

} // namespace

void Prefs::deleteData(std::string_view provider) {
    // This must run before the new player's record replaces `PlayerInfo`. Otherwise the providers
    // would match and the previous player's data would stay.
    auto user = readRecordText<AuthUser>(PlayerInfo.get());
    // A missing or unreadable record counts as another provider, so data without a known owner is
    // deleted.
    if (!user || user->provider != provider) deletePreferences({Until::NewProvider});
}

void Prefs::deleteOldUserData() { deletePreferences({Until::NewProvider, Until::SignOut}); }
