#include "progression/levelup/LevelUpNotifier.h"
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"

void installLevelUp(App& app) {
    auto& feast = app.make<LevelUpNotifier>();
    homeStart().add(HomeStart::LevelUp, [&](HomeScreen&) { feast.celebrate(); });
}
