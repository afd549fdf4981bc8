#include "backend/internet/NoInternetUI.h"
#include "match/MatchScene.h"
#include "progression/trickshots/SuperShotManager.h"
#include "progression/trickshots/TrickShotEntries.h"
#include "shared/Ranks.h"
#include "shell/SceneManager.h"
#include "shell/home/HomeScreen.h"

void installTrickShots(App& app) {
    auto& shots = app.make<SuperShotMainManager>();
    steps<StartRequest>().add(StartRequest::TrickShot, [&] { shots.SetupShotConfigData(); });
    afterSignIn().add(AfterSignIn::TrickShots, [&](auto&) { shots.SetupShotConfigData(); });
    homeBuild().add(HomeBuild::TrickShot,
                    [](HomeScreen& home) { home.lifetimeOwner().make<TrickShotEntries>(home); });

    constexpr auto Name = SceneManager::SuperShotSceneName;
    auto scene = [](Object& scene) {
        scene.make<SuperShotManager>(scene.make<MatchScene>().match);
        scene.make<NoInternetUI>();
    };
    app.scenes().add(Name, scene, SceneManager::playsCurrentMatch(Name));
}
