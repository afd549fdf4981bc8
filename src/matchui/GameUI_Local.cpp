/*
 * Ends a match of two seats at one device: counts up the confetti, reports the outcome from seat
 * 0's view to end(), and makes the result screen under its own parent. It also registers the
 * scene, in which the HUD and the notifications share one match.
 */
#include "matchui/GameUI_Local.h"

#include "match/MatchScene.h"
#include "matchui/GameOverUIManager.h"
#include "matchui/OfflineToOnlineNotificationManager.h"
#include "platform/Scenes.h"
#include "shared/UserPrefs.h"
#include "shared/services/Analytics.h"
#include "shell/SceneManager.h"

void GameUI_Local::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Local GamePlay");
}

void GameUI_Local::gameOver() {
    int winner = gameManager.rules.winner();
    if (winner == 0) confetti += 1;
    // The computer has no feelings to spare.
    if (winner == 0 && userPrefs().IsComputerType()) later("StartConfetti", 2.4, [this] { confetti += 1; });
    // The seats are 0 and 2, so 2 is the opponent; any other value counts as a draw.
    end(winner == 0 ? Won : winner == 2 ? Lost : Draw, userPrefs().IsComputerType());
}

void GameUI_Local::ShowGameOver() {
    parent()->make<GameOverUIManager>(gameManager).gameOverLocal(player1UI, player2UI);
}

void installMatchUi(App& app) {
    app.scenes().add(SceneManager::localMatchSceneName, [](Object& scene) {
        auto& match = scene.make<MatchScene>();
        scene.make<GameUI_Local>(match.match);
        scene.make<OfflineToOnlineNotificationManager>(match.match);
    });
}
