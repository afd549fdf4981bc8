#include "backend/internet/NoInternetUI.h"
#include "platform/Scenes.h"
#include "rooms/bets/BetRoomUI.h"
#include "rooms/bets/BetUI.h"
#include "shell/SceneManager.h"

namespace {

template <class Rooms> void makeScene(Object& scene) {
    scene.make<Rooms>();
    scene.make<NoInternetUI>();
}

} // namespace

void installBets(App& app) {
    app.scenes().add(SceneManager::cityBetSceneName, makeScene<BetRoomUI>);
    for (auto* scene : {"Bet_Scene", "Bet_Scene1"}) app.scenes().add(scene, makeScene<BetUI>);
}
