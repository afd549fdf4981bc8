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
    // Requests the state of the rewards after a sign-in, and when the app starts with a player who is already
    // signed in.
    afterSignIn().add(AfterSignIn::Rewards, [&](auto&) {
        spins.forget(); // the state of the last account
        spins.refetchState();
    });
    afterSignedInStart().add(AfterSignIn::Rewards, [&](bool isFetched) {
        if (!isFetched) spins.refetchState(); // else the start has already loaded it
    });
    steps<DataDeletion>().add(DataDeletion::Rewards, [&] { spins.forget(); });
}
