#include "shell/home/WaysToPlay.h"

#include "shared/services/Analytics.h"
#include "shared/services/Campaign.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"

void FireAnalytics(const char* item) {
    logEvent("select_content", {{"content_type", "home"}, {"item_id", item}});
}

void openLevelMap(Object* asker) {
    auto toMap = [] { sceneManager().GoToLevel(); };
    if (auto* campaign = find<Campaign>(); campaign && !campaign->hasLevels())
        campaign->Load(ask<>(asker, {.seconds = 30, .overlay = true}, toMap));
    else
        toMap();
}
