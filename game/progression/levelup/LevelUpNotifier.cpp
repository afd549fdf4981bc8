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
    if (user.empty() || level < 1 || (!knownLevel && !statsSync().areStatsLoaded())) return 0;
    auto& store = ::app().preferences();
    auto key = user + "_lastLevel";
    int lastLevel = store.getInt(key);
    if (lastLevel != level) store.setInt(key, level);
    return lastLevel > 0 && lastLevel < level ? level : 0;
}

bool LevelUpNotifier::celebrate(int knownLevel) {
    int level = takeNewLevel(knownLevel);
    if (!level) return false;
    homePopupQueue().ShowOverlayPopup({HomePopupType::LevelUpNotify, [level](Object& scene) {
                                           return &scene.make<LevelUpOverlay>(level);
                                       }});
    return true;
}

void LevelUpNotifier::showNotification() {
    if (int level = takeNewLevel(0))
        inGameNotifier().Show(
            {.text = ::app().singleton<Texts>().translate("Level_up").value_or(""), .level = level});
}
