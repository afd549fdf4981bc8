#include "home/floating/FloatingIconManager.h"
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"

void installFloating(App&) {
    homeBuild().add(HomeBuild::FloatingIcon, [](HomeScreen& home) {
        // The icon is usually switched off. Then no object is created for it.
        if (auto data = FloatingIconManager::GetFloatingData(); data && data->isShown)
            home.lifetimeOwner().parent()->make<FloatingIconManager>(home);
    });
}
