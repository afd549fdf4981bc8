#include "shared/prefs/AccountPrefs.h"

#include "records/AuthUser.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/session/PlayerStats.h"

// clang-format off
PREF_TABLE(Prefs, accountRows,
    (std::string, PlayerInfo, "authUser", "", {.perServer = true, .lifetime = Until::SignIn})
    (std::string, PlayerStats, "nodeY", DefaultPlayerStats, {.perServer = true, .lifetime = Until::SignIn})
    (std::string, OldPlayerStats, "nodeY", DefaultPlayerStats)
    (std::string, PlayerName, "PlayerName", "", {.lifetime = Until::SignIn})
    (std::string, PlayerAvatarId, "PlayerAvatarId", "", {.lifetime = Until::SignIn})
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

void Prefs::deleteData(std::string_view provider) {
    auto user = readRecordText<AuthUser>(PlayerInfo.get());
    if (!user || user->provider != provider) deleteOldUserData(Until::SignIn);
}

void Prefs::deleteOldUserData(Until event) {
    SetPlayerStats({});
    for (auto* row : prefsTables().rows()) {
        auto lifetime = row->traits.lifetime;
        if (lifetime == event || lifetime == Until::SignIn) row->remove(); // `SignIn` includes signing out
    }
}
