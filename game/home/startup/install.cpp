#include "home/startup/StartUp.h"
#include "shell/SceneManager.h"

void installStartUp(App& app) {
    app.scenes().add(SceneManager::splashSceneName, [](Object& scene) {
        scene.make<StartUpScene>();
        scene.make<StartUp>();
    });
}
