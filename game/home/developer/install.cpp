#include "home/developer/DebugModes.h"
#include "shell/developer/DeveloperAccess.h"
#include "shell/SceneManager.h"

void installDeveloper(App& app) {
    app.scenes().add(
        SceneManager::DebugSceneName, [](Object& scene) { scene.make<DebugModes>(); },
        [&access = developerAccess()] { return access.isGranted && !access.code.empty(); });
}
