#include "home/floating/FloatingIconManager.h"
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"

void installFloating(App&) {
    homeBuild().add(HomeBuild::FloatingIcon, [](HomeScreen& home) {
        // The icon is mostly switched off, so no object is created then. It is a screen beside home, not a
        // part of home.
        if (auto data = FloatingIconManager::GetFloatingData(); data && data->s == 1)
            home.visit().parent()->make<FloatingIconManager>(home);
    });
}
