#include "backend/hub/StatsSync.h"
#include "progression/levelup/LevelUpNotifier.h"
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"

namespace {

void celebrateAtHome(HomeScreen& home) {
    auto& feast = *find<LevelFeast>();
    feast.celebrate();
    // The account may hear of its new level only now, when the player is about to do something else.
    statsSync().set_Coin_Event.connect(&home.visit(), [&] { feast.mention(); });
}

} // namespace

void installLevelUp(App& app) {
    app.make<LevelUpNotifier>();
    homeStart().add(HomeStart::LevelUp, celebrateAtHome);
}
