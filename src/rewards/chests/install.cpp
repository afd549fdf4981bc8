/*
 * Sets up the chest slots and ties them to the account: signing in drops and fetches them, a
 * return only fetches, and Forgetting only drops.
 */
#include "rewards/chests/ChestPrefs.h"
#include "rewards/chests/ChestSlots.h"
#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"

void installChests(App& app) {
    prefsTables().add(Prefs::chestRows);
    auto& slots = app.make<ChestSlots>();
    afterSignIn().add(AfterSignIn::Chests, [&](auto&) {
        // Dropped first, so that nothing of an earlier account shows until the new data comes.
        slots.forget();
        slots.GetSlotsData();
    });
    afterReturn().add(AfterReturn::Chests, [&](bool) { slots.GetSlotsData(); });
    steps<Forgetting>().add(Forgetting::Chests, [&] { slots.forget(); });
}
