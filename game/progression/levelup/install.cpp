/*
 * Creates the notifier at installation and lets it check for a new level when home starts.
 */
#include "progression/levelup/LevelUpNotifier.h"
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"

void installLevelUp(App& app) {
    auto& notifier = app.make<LevelUpNotifier>();
    homeStart().add(HomeStart::LevelUp, [&](HomeScreen&) { notifier.celebrate(); });
}
