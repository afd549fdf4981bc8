#include "home/developer/BoardAids.h"
#include "home/developer/DebugModes.h"
#include "shell/SceneManager.h"
#include "shell/developer/DeveloperAccess.h"

void installDeveloper(App& app) {
    app.make<BoardAidsOpener>();
    // Only a developer who has entered the access code can open this scene.
    app.scenes().add(
        SceneManager::DebugSceneName, [](Object& scene) { scene.make<DebugModes>(); },
        [&access = developerAccess()] { return access.isGranted && !access.code.empty(); });
}
