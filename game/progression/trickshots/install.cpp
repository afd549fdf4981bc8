#include "backend/internet/NoInternetUI.h"
#include "match/MatchScene.h"
#include "progression/trickshots/SuperShotManager.h"
#include "progression/trickshots/TrickShotEntries.h"
#include "shared/Ranks.h"
#include "shell/SceneManager.h"
#include "shell/home/HomeScreen.h"

void installTrickShots(App& app) {
    auto& shots = app.make<SuperShotMainManager>();
    afterSignIn().add(AfterSignIn::TrickShots, [&](auto&) { shots.SetupShotConfigData(); });
    homeBuild().add(HomeBuild::TrickShot,
                    [](HomeScreen& home) { home.lifetimeOwner().make<TrickShotEntries>(home); });

    constexpr auto Name = SceneManager::SuperShotSceneName;
    auto scene = [](Object& scene) {
        scene.make<SuperShotManager>(scene.make<MatchScene>().match);
        scene.make<NoInternetUI>();
    };
    // The scene can only be opened if the current match is a trick shot.
    app.scenes().add(Name, scene, SceneManager::playsCurrentMatch(Name));
}
