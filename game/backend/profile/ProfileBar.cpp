#include "backend/profile/ProfileBar.h"

#include "backend/hub/FirebaseHelper.h"
#include "records/UserStats_Node.h"
#include "shared/AvatarsList.h"
#include "shared/XpBar.h"
#include "shared/services/Friends.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"

#include <algorithm>

ProfileBar::ProfileBar(Node& home) : Group(home, "topBar") {
    ProfileBtn.onClick = [] { sceneManager().GoToEditProfile(); };
    ProfileBtn.show(app().scenes().has(SceneManager::editProfileSceneName));
    SettingBtn.onClick = [] { sceneManager().GoToSetting(); };

    player.onRefresh = [this] {
        updateFlag();
        setStatsInfo();
        Update_OnlineUserNumber(); // shows how many friends are online
    };
    if (auto* friends = find<FriendLists>())
        friends->onChange.connect(this, [this](auto) { Update_OnlineUserNumber(); });
    UpdateProfileInfo();
}

void ProfileBar::updateFlag() {
    auto country = PlayerIdentity::PlayerCountry();
    flag.show(!country.empty() && country != "OT");
    flag = FlagList::GetFlag(country);
}

/// Updates the player's level, experience points and booster.
void ProfileBar::setStatsInfo() {
    auto& stats = PlayerStats();
    auto& online = stats.multiplayerStats;
    int currentLevel = std::max(1, online.level);
    XpBar bar(currentLevel, online.xp);
    level = std::to_string(currentLevel);
    xp = bar.text;
    xpProgress = bar.filled;
    powerUp = hasBooster();
}

void ProfileBar::Update_OnlineUserNumber() {
    auto* friends = find<FriendLists>();
    totalOnlineUser.show(friends && hub().isUserFbLoggedIn());
    totalOnlineUser.term("X_friends_online", {{"X", std::to_string(friends ? friends->friendsOnline() : 0)}});
}
