#include "rewards/spins/DailySpinManager.h"
#include "rewards/spins/SpinPrefs.h"
#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/services/DailyRewards.h"

namespace {

struct ForTheStart : Object, DailyRewards {
    ForTheStart() { provide<DailyRewards>(*this); }
    void isDailyBonusAvailable(Reply<bool> fetched) override {
        dailySpins().isDailyBonusAvailable(std::move(fetched));
    }
};

} // namespace

void installSpins(App& app) {
    prefsTables().add(Prefs::spinRows);
    auto& spins = app.make<DailySpinManager>();
    app.make<ForTheStart>();
    afterSignIn().add(AfterSignIn::Rewards, [&](auto&) {
        spins.forget();
        spins.isDailyBonusAvailable({});
    });
    afterReturn().add(AfterSignIn::Rewards, [&](bool isFetched) {
        if (!isFetched) spins.isDailyBonusAvailable({});
    });
    steps<Forgetting>().add(Forgetting::Rewards, [&] { spins.forget(); });
}
