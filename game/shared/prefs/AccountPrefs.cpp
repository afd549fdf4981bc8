#include "shared/prefs/AccountPrefs.h"

#include "records/AuthUser.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/session/UserPrefs.h"

void Prefs::deleteData(std::string_view provider) {
    auto user = readRecordText<AuthUser>(PlayerInfo.get());
    if (!user || user->provider != provider) deleteOldUserData();
}

void Prefs::deleteOldUserData() {
    userPrefs().nodeY.reset();
    for (const PrefRow* row : std::initializer_list<const PrefRow*>{
             &PlayerInfo, &PlayerStats, &PlayerName, &PlayerAvatarId, &Daily_Bonus, &LastDateAds}) {
        row->remove();
    }
}
