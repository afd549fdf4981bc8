#pragma once

#include "rewards/timeline/FreeRewards.h"
#include "shared/time/Countdown.h"

/// The ways from home to the trick shots: an icon on its page, and one among the rewards.
class TrickShotEntries : public Object {
public:
    explicit TrickShotEntries(HomeScreen& home);

private:
    void frame() override;
    void refresh();
    void open();

    HomeScreen& home;
    HomeEntry& icon;
    FreeReward* reward;
    SecondHand secondHand;
};
