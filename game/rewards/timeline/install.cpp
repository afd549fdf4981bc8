#include "rewards/spins/DailySpinManager.h"
#include "rewards/timeline/RewardsPage.h"
#include "shared/Ranks.h"

namespace {

/// Updates the countdown on the page's tab, even while the page itself isn't visible.
struct TabClock : Object {
    explicit TabClock(RewardsPage& page) : page(page) {}
    void frame() override {
        if (secondHand.updateSecond()) page.updateTab();
    }
    RewardsPage& page;
    SecondHand secondHand;
};

} // namespace

void installTimeline(App&) {
    homeBuild().add(HomeBuild::Rewards, [](HomeScreen& home) {
        if (find<DailySpinManager>()) home.lifetimeOwner().make<TabClock>(home.addPage<RewardsPage>(home));
    });
}
