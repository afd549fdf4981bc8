#pragma once

#include "backend/cloud/Session.h"
#include "rewards/timeline/FreeRewards.h"
#include "rewards/timeline/RewardController.h"
#include "shared/services/RewardPage.h"
#include "shared/time/Countdown.h"

/// The page of home with what there is for free today.
class RewardsPage : public HomePage, public RewardPage {
public:
    RewardsPage(Node& pages, HomeScreen& home);

    FreeRewards freeRewards;
    RewardController rewardController{*this};
    /// The server can't be reached.
    Text offline{*this, "offline", "rewards_offline"};

    void ShowRewardPanel() override;
    /// On its tab: the videos that are left, or how long until there are new ones, and news of a sale.
    void showCount();

private:
    void enabled() override { refresh(); }
    void frame() override;
    void OnPageChanged(int page) override;
    void refresh();

    HomeScreen& home;
    bool isChosen = false;
    SecondHand secondHand;
    Listening line;
};
