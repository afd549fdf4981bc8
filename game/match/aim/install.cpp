/*
 * Adds the aiming preferences to the shared tables, then creates `PowerAimVideo`.
 */
#include "match/aim/AimPrefs.h"
#include "match/aim/PowerAimVideo.h"
#include "shared/prefs/PrefsTables.h"

void installAim(App& app) {
    app.singleton<PrefsTables>().add(Prefs::aimRows);
    app.make<PowerAimVideo>();
}
