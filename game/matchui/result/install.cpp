#include "matchui/result/ResultPrefs.h"
#include "shared/prefs/PrefsTables.h"

void installResult(App& app) { app.the<PrefsTables>().add(Prefs::resultRows); }
