#include "home/floating/FloatingIconManager.h"
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"

void installFloating(App&) {
    homeBuild().add(HomeBuild::FloatingIcon, [](HomeScreen& home) {
        // Mostly it is off, and then costs a visit nothing. It lies beside the home screen, not in it.
        if (auto data = FloatingIconManager::GetFloatingData(); data && data->s == 1)
            home.visit().parent()->make<FloatingIconManager>(home);
    });
}
