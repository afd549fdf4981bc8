/*
 * Sets up the daily spin and ties it to the account: signing in forgets the old state and asks for
 * the daily bonus, and Forgetting only forgets. Both helpers do nothing where their object isn't
 * found.
 */
#include "rewards/spins/DailySpinManager.h"
#include "rewards/spins/SpinPrefs.h"
#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"

namespace {

void ask() {
    if (auto* rewards = find<DailyRewards>()) rewards->isDailyBonusAvailable({});
}

void forget() {
    if (auto* spins = find<DailySpinManager>()) spins->forget();
}

} // namespace

void installSpins(App& app) {
    prefsTables().add(Prefs::spinRows);
    app.make<DailySpinManager>();
    afterSignIn().add(AfterSignIn::Rewards, [](auto&) {
        forget();
        ask();
    });
    afterReturn().add(AfterReturn::DailyBonus, [](bool isFetched) {
        // The question is spared when the return has already fetched.
        if (!isFetched) ask();
    });
    steps<Forgetting>().add(Forgetting::Rewards, forget);
}
