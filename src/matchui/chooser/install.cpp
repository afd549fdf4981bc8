/*
 * Registers the main menu scene and lets the start load it, unless another scene is already
 * waiting to be next.
 */
#include "matchui/chooser/ChooserHome.h"
#include "shared/Ranks.h"
#include "shell/SceneManager.h"

void installChooser(App& app) {
    app.scenes().add(SceneManager::maineMenuSceneName2,
                     [](Object& scene) { scene.make<ChooserHome>(scene.make<ChooseModePopUp>()); });
    steps<StartUp>().add(StartUp::Home, [&scenes = app.scenes()] {
        if (scenes.next().empty()) scenes.load(SceneManager::maineMenuSceneName2);
    });
}
