#include "backend/internet/NoInternetUI.h"
#include "progression/hotwheel/HotWheelHandler.h"
#include "progression/hotwheel/HotWheelUIManager.h"
#include "shared/Ranks.h"
#include "shell/SceneManager.h"

void installHotWheel(App& app) {
    auto& wheel = app.make<HotWheelManager>();
    afterSignIn().add(AfterSignIn::HotWheel, [&](auto&) { wheel.AddEventListner(); });
    afterSignedInStart().add(AfterSignIn::HotWheel, [&](bool) { wheel.AddEventListner(); });
    homeBuild().add(HomeBuild::HotWheel,
                    [](HomeScreen& home) { home.lifetimeOwner().make<HotWheelHandler>(home); });
    homeStart().add(HomeStart::HotWheel, [&](HomeScreen&) { wheel.ShowHotWheel_Resutl(); });
    app.scenes().add(SceneManager::HotWheel, [](Object& scene) {
        scene.make<HotWheelUIManager>();
        scene.make<NoInternetUI>();
    });
}
