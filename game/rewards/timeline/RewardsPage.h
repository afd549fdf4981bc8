#pragma once

#include "rewards/timeline/FreeRewards.h"
#include "rewards/timeline/RewardController.h"
#include "shared/services/RewardPage.h"
#include "shared/time/Countdown.h"

/// The page of the home screen that shows today's free rewards.
class RewardsPage : public HomePage, public RewardPage {
public:
    RewardsPage(Node& pages, HomeScreen& home);

    FreeRewards freeRewards;
    RewardController rewardController{*this};
    /// Shown while the server can't be reached.
    Text offline{*this, "offline", "rewards_offline"};

    void ShowRewardPanel() override;
    /// Updates the page's tab: the number of videos left today, the countdown and the glow.
    void updateTab();

private:
    void enabled() override { refresh(); }
    void frame() override;
    void OnPageChanged(int page) override;
    void refresh();

    HomeScreen& home;
    bool isPageOpen = false;
    SecondHand secondHand;
};
