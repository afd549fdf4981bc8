/*
 * Connects the spins to the rest of the game: registers their preferences, creates the manager and
 * a provider that forwards to it, and clears its state on sign-in and data deletion.
 */
#include "rewards/spins/DailySpinManager.h"
#include "rewards/spins/SpinPrefs.h"
#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/services/DailyRewards.h"

namespace {

struct DailyRewardsProvider : Object, DailyRewards {
    DailyRewardsProvider() { provide<DailyRewards>(*this); }
    void isDailyBonusAvailable(Reply<bool> done) override {
        dailySpins().isDailyBonusAvailable(std::move(done));
    }
};

} // namespace

void installSpins(App& app) {
    prefsTables().add(Prefs::spinRows);
    auto& spins = app.make<DailySpinManager>();
    app.make<DailyRewardsProvider>();
    // Both hooks hold a reference to the manager, so it must outlive them.
    afterSignIn().add(AfterSignIn::Rewards, [&](auto&) {
        spins.forget(); // the state of the last account
        spins.refetchState();
    });
    steps<DataDeletion>().add(DataDeletion::Rewards, [&] { spins.forget(); });
}
