#pragma once

#include "rewards/timeline/FreeRewards.h"
#include "shared/time/Countdown.h"

/// Two buttons that open the trick shots: an icon on the home screen, and an entry on the rewards page.
class TrickShotEntries : public Object {
public:
    explicit TrickShotEntries(HomeScreen& home);

private:
    void frame() override;
    void refresh();
    void open();

    HomeScreen& home;
    HomeEntry& icon;
    FreeReward* rewardButton; ///< the entry on the rewards page; null if there is no such page
    SecondHand secondHand;
};
