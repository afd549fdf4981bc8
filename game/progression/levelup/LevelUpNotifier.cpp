#include "progression/levelup/LevelUpNotifier.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "platform/PreferenceStore.h"
#include "platform/Texts.h"
#include "progression/levelup/LevelUpOverlay.h"
#include "progression/notices/InGameNotifier.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/session/PlayerStats.h"
#include "shell/queue/HomePopupQueue.h"

#include <algorithm>

int LevelUpNotifier::takeNewLevel(int knownLevel) {
    auto user = hub().getCurrentUserId();
    int level = std::max(knownLevel, onlineStats().level);
    if (user.empty() || level < 1) return 0;
    // `knownLevel` is 0 if the server hasn't just reported the level. Then the statistics must be loaded.
    bool isCurrent = knownLevel || statsSync().areStatsLoaded();
    if (!isCurrent) return 0;
    auto& store = ::app().preferences();
    auto key = user + "_lastLevel";
    int lastLevel = store.getInt(key); // the last level that this device knew
    if (lastLevel != level) store.setInt(key, level);
    bool isFirstCall = lastLevel <= 0; // on this device; another one may have celebrated the level
    return !isFirstCall && lastLevel < level ? level : 0;
}

bool LevelUpNotifier::celebrate(int knownLevel) {
    int level = takeNewLevel(knownLevel);
    if (!level) return false;
    auto makePopup = [level](Object& scene) { return &scene.make<LevelUpOverlay>(level); };
    homePopupQueue().ShowOverlayPopup({HomePopupType::LevelUpNotify, makePopup});
    return true;
}

void LevelUpNotifier::showNotification() {
    constexpr int Unknown = 0;
    if (int level = takeNewLevel(Unknown))
        inGameNotifier().Show(
            {.text = ::app().singleton<Texts>().translate("Level_up").value_or(""), .level = level});
}
