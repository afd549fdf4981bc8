#include "levels/map/LevelUI.h"
#include "shell/SceneManager.h"

void installMap(App& app) {
    app.scenes().add(SceneManager::levelSceneName, [](Object& scene) { scene.make<LevelUI>(); });
}
