/*
 * Makes the app's LevelManager, which levelManager() needs to find.
 */
#include "levels/catalogue/LevelManager.h"

void installCatalogue(App& app) { app.make<LevelManager>(); }
