#include "matchui/GameUI_Local.h"

#include "match/GameAudioHolder.h"
#include "match/MatchScene.h"
#include "matchui/GameOverUIManager.h"
#include "platform/Scenes.h"
#include "shared/UserPrefs.h"
#include "shared/services/Analytics.h"
#include "shell/SceneManager.h"

GameUI_Local::GameUI_Local(GameManager& match) : GameUI(match) {
    powerUpBtn.show(Prefs::PowerUPOn && !userPrefs().IsLocalType());
}

void GameUI_Local::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Local GamePlay");
}

void GameUI_Local::gameOver() {
    int winner = gameManager.rules.winner();
    bool computer = userPrefs().IsComputerType();
    if (winner == 0) {
        confetti += 1;
        if (computer)
            later("showYouWinPanel", 0.5, [this] { gameManager.showYouWinPanel(); });
        else
            later("PlayLevelCompleted", 0.5, [] {
                if (auto* sounds = find<GameAudioHolder>()) sounds->PlayLevelComplete();
            });
    } else if (winner == 2 && computer) {
        gameManager.showYouLosePanel();
    }
    later("ShowGameOver", winner == 0 ? 5 : 1.5, [this] { ShowGameOver(); });
}

void GameUI_Local::ShowGameOver() {
    parent()->make<GameOverUIManager>(gameManager).gameOverLocal(player1UI, player2UI);
    // Nothing of the match is seen any more once the result has come up.
    later("DisableUnusedGameObjectOnGameover", 0.2, [this] {
        gameManager.board.hide();
        hide();
    });
}

void installMatchUi(App& app) {
    app.scenes().add(SceneManager::localMatchSceneName, [](Object& scene) {
        auto& match = scene.make<MatchScene>();
        scene.make<GameUI_Local>(match.match);
    });
}
