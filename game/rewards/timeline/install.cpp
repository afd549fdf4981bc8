#include "rewards/spins/DailySpinManager.h"
#include "rewards/timeline/RewardsPage.h"
#include "rewards/timeline/TimelineClaims.h"
#include "rewards/timeline/TimelinePrefs.h"
#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"

void installTimeline(App& app) {
    prefsTables().add(Prefs::timelineRows);
    app.make<TimelineClaims>();
    homeBuild().add(HomeBuild::Rewards, [](HomeScreen& home) {
        if (find<DailySpinManager>()) home.addPage<RewardsPage>(home);
    });
}
