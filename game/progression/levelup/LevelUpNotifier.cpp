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

int LevelUpNotifier::takeRise(int known) {
    auto user = hub().getCurrentUserId();
    int level = std::max(known, onlineStats().level);
    if (user.empty() || level < 1 || (!known && !statsSync().areStatsLoaded())) return 0;
    auto& store = ::app().preferences();
    auto key = user + "_lastLevel";
    int last = store.getInt(key);
    if (last != level) store.setInt(key, level);
    return last > 0 && last < level ? level : 0;
}

bool LevelUpNotifier::celebrate(int known) {
    int level = takeRise(known);
    if (!level) return false;
    homePopupQueue().ShowOverlayPopup({HomePopupType::LevelUpNotify, [level](Object& scene) {
                                           return &scene.make<LevelUpOverlay>(level);
                                       }});
    return true;
}

void LevelUpNotifier::mention() {
    if (int level = takeRise(0))
        inGameNotifier().Show(
            {.text = ::app().the<Texts>().translate("Level_up").value_or(""), .level = level});
}
