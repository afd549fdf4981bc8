/*
 * Registers the computer's preference rows with the app's shared preference tables.
 */
#include "match/computer/ComputerPrefs.h"
#include "shared/prefs/PrefsTables.h"

void installComputer(App& app) { app.singleton<PrefsTables>().add(Prefs::computerRows); }
