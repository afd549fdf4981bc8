#include "match/MatchScene.h"
#include "matchui/tutorial/GameUI_Tutorial.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"

void installTutorial(App& app) {
    app.scenes().add(SceneManager::TutorialSceneName, [](Object& scene) {
        auto& chosen = chosenMatch();
        chosen.GameType = GameTypeEnum::TUTORIAL;
        chosen.GameMode = GameModeEnum::BW;
        chosen.GameVsType = GameVSTypeEnum::VS1;
        auto& match = scene.make<MatchScene>();
        scene.make<GameUI_Tutorial>(match.match);
    });
}
