#include "backend/hub/FirebaseHelper.h"
#include "home/whatsnew/WhatsNewPopup.h"
#include "shared/Ranks.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/session/UserPrefs.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

constexpr int Edition = WhatsNewPopup::IncreaseValueWhenChange;

/// Only the account's statistics can tell whether the player has seen it on another device.
bool IsWhatsNewPopupAvailable() {
    return hub().areStatsLoaded() && Prefs::WhatsNewPopupData != Edition &&
           userPrefs().PlayerStats().whatsNew != Edition;
}

PopupAnimation* show(Object& scene) {
    if (!IsWhatsNewPopupAvailable()) return nullptr; // news may have come while it waited
    hub().UpdateWhatsNewValue(Edition);
    Prefs::WhatsNewPopupData = Edition;
    return &scene.make<WhatsNewPopup>();
}

} // namespace

void installWhatsNew(App&) {
    homeGreeting().add(HomeGreeting::WhatsNew, [](HomeScreen&) {
        if (IsWhatsNewPopupAvailable())
            homePopupQueue().AddPopupinQueue({HomePopupType::whatsNew, show}, false);
    });
}
