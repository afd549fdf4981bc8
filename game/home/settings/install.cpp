#include "home/settings/SettingUi.h"
#include "shell/SceneManager.h"

void installSettings(App& app) {
    app.scenes().add(SceneManager::settingSceneName, [](Object& scene) { scene.make<SettingUi>(); });
}
