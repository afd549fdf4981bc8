#include "home/floating/FloatingIconManager.h"
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"

void installFloating(App&) {
    homeBuild().add(HomeBuild::FloatingIcon, [](HomeScreen& home) {
        // Creates no object if the icon is switched off, which is usually the case. The icon belongs to a
        // screen of its own, not to the home screen.
        if (auto data = FloatingIconManager::GetFloatingData(); data && data->s == 1)
            home.visit().parent()->make<FloatingIconManager>(home);
    });
}
