#include "rewards/spins/DailySpinManager.h"
#include "rewards/timeline/RewardsPage.h"
#include "shared/Ranks.h"

void installTimeline(App&) {
    homeBuild().add(HomeBuild::Rewards, [](HomeScreen& home) {
        if (find<DailySpinManager>()) home.addPage<RewardsPage>(home);
    });
}
