#include "backend/hub/StatsSync.h"
#include "home/whatsnew/WhatsNewPopup.h"
#include "records/UserStats_Node.h"
#include "shared/Ranks.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/session/PlayerStats.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

constexpr int ContentVersion = WhatsNewPopup::IncreaseValueWhenChange;

/// Returns whether the player still has to see the popup about new features. False until the account's
/// statistics are loaded, because only they show whether the player has seen it on another device.
bool IsWhatsNewPopupAvailable() {
    return statsSync().areStatsLoaded() && Prefs::WhatsNewPopupData != ContentVersion &&
           PlayerStats().whatsNew != ContentVersion;
}

PopupAnimation* createPopup(Object& scene) {
    if (!IsWhatsNewPopupAvailable())
        return nullptr; // the statistics may have changed while the popup was queued
    statsSync().UpdateWhatsNewValue(ContentVersion);
    Prefs::WhatsNewPopupData = ContentVersion;
    return &scene.make<WhatsNewPopup>();
}

} // namespace

void installWhatsNew(App&) {
    startPopups().add(StartPopup::WhatsNew, [](HomeScreen&) {
        // The queue opens its first popup once all start popups are queued.
        constexpr bool ShowIfQueueEmpty = false;
        if (IsWhatsNewPopupAvailable())
            homePopupQueue().AddPopupinQueue({HomePopupType::whatsNew, createPopup}, ShowIfQueueEmpty);
    });
}
