#include "match/board/BoardPrefs.h"
#include "shared/prefs/PrefsTables.h"

void installBoard(App& app) { app.singleton<PrefsTables>().add(Prefs::boardRows); }
