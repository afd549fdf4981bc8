#include "shared/prefs/AccountPrefs.h"

#include "records/AuthUser.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/session/PlayerStats.h"

// clang-format off
PREF_TABLE(Prefs, accountRows,
    (std::string, PlayerInfo, "authUser")
    (std::string, PlayerStats, "nodeY", DefaultPlayerStats)
    (std::string, OldPlayerStats, "nodeY", DefaultPlayerStats)
    (std::string, PlayerName, "PlayerName")
    (std::string, PlayerAvatarId, "PlayerAvatarId")
    (std::string, FcmToken, "fcm_token", "", {.secret = true})
    (std::string, isFcmTokenRegister, "isfcm_tokenRegister")
    (std::string, LastTokenRefreshDay, "fcmSetTime")
    (int, FcmTokenResetMinDays, "fcm_resetToken_days", 7)
    (std::string, AppleUserId, "AppleUserId")
    (std::string, MapUser, "MapUser_u", "1")
    (std::string, AppleMapUser, "AppleMapUser", "1")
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
    if (!user || user->provider != provider) deleteOldUserData();
}

void Prefs::deleteOldUserData() {
    SetPlayerStats({});
    for (auto* row : {&PlayerInfo, &PlayerStats, &PlayerName, &PlayerAvatarId, &Daily_Bonus, &LastDateAds})
        row->remove();
}
