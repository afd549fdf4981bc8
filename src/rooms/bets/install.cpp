/*
 * Registers the builder of the city bet scene, which makes its two screens when run.
 */
#include "backend/internet/NoInternetUI.h"
#include "platform/Scenes.h"
#include "rooms/bets/BetRoomUI.h"
#include "shell/SceneManager.h"

void installBets(App& app) {
    app.scenes().add(SceneManager::cityBetSceneName, [](Object& scene) {
        scene.make<BetRoomUI>();
        scene.make<NoInternetUI>();
    });
}
