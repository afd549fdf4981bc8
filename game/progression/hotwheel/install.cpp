#include "backend/internet/NoInternetUI.h"
#include "progression/hotwheel/HotWheelHandler.h"
#include "progression/hotwheel/HotWheelUIManager.h"
#include "shared/Ranks.h"
#include "shell/SceneManager.h"

void installHotWheel(App& app) {
    auto& wheel = app.make<HotWheelManager>();
    // The player's bet is received after a sign-in, and when the app starts with a player who is still signed
    // in.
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
