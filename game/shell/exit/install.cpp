/*
 * Registers the exit scene with a function that fills it with an `ExitApp`.
 */
#include "shell/SceneManager.h"
#include "shell/exit/ExitApp.h"

void installExit(App& app) {
    app.scenes().add(SceneManager::exitSceneName, [](Object& scene) { scene.make<ExitApp>(); });
}
