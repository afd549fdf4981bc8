/*
 * Registers the rows of the result preferences in the app's `PrefsTables`.
 */
#include "matchui/result/ResultPrefs.h"
#include "shared/prefs/PrefsTables.h"

void installResult(App& app) { app.singleton<PrefsTables>().add(Prefs::resultRows); }
