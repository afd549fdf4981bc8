#include "shell/SceneManager.h"
#include "social/profile/ProfileUi.h"

void installProfile(App& app) {
    app.scenes().add(SceneManager::editProfileSceneName, [](Object& scene) { scene.make<ProfileUi>(); });
}
