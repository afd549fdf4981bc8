#include "rewards/chests/ChestPrefs.h"
#include "rewards/chests/ChestSlots.h"
#include "rewards/chests/SlotManager.h"
#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"
#include "shell/home/HomeScreen.h"

void installChests(App& app) {
    prefsTables().add(Prefs::chestRows);
    auto& slots = app.make<ChestSlots>();
    afterSignIn().add(AfterSignIn::Chests, [&](auto&) {
        slots.forget(); // the chests of the last account
        slots.GetSlotsData();
    });
    steps<DataDeletion>().add(DataDeletion::Chests, [&] { slots.forget(); });
    homeBuild().add(HomeBuild::Chests, [&](HomeScreen& home) {
        home.addPage<SlotManager>().Update_Slots();
        slots.GetSlotsData(); // the player may have won a chest in the last match
    });
}
