/*
 * Registers the scene of the first lesson.
 */
#include "match/MatchScene.h"
#include "matchui/tutorial/GameUI_Tutorial.h"
#include "shell/SceneManager.h"

void installTutorial(App& app) {
    // The match is made first, because the lesson's constructor keeps a reference to it and
    // connects to its dragger.
    auto createScene = [](Object& scene) { scene.make<GameUI_Tutorial>(scene.make<MatchScene>().match); };
    constexpr auto Name = SceneManager::TutorialSceneName;
    app.scenes().add(Name, createScene, SceneManager::playsCurrentMatch(Name));
}
