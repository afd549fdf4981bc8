#include "rewards/timeline/RewardsPage.h"

#include "backend/cloud/Cloud.h"
#include "rewards/spins/DailySpinManager.h"

RewardsPage::RewardsPage(Node& pages, HomeScreen& home)
    : HomePage(pages, "RewardsPage", TabNumber::Reward, "gift", "Rewards"), freeRewards(*this, home),
      home(home) {
    provide<RewardPage>(*this);
    dailySpins().onChanged.connect(this, [this] { refresh(); });
    rewardController.watched.onChange.connect(this, [this](int) { showCount(); });
    line = cloud().session.whenConnected(this, [] {
        if (!dailySpins().dailyBonusStatus) dailySpins().isDailyBonusAvailable({});
    });
}

void RewardsPage::refresh() {
    freeRewards.FreeCoin_Status();
    rewardController.UpdateViews();
    bool isOffline = cloud().session.isOffline();
    offline.show(isOffline);
    freeRewards.interactable = !isOffline;
    showCount();
}

void RewardsPage::showCount() {
    if (!tab) return;
    tab->count = freeRewards.freeNow();
    tab->videos = rewardController.videosLeft();
}

void RewardsPage::frame() {
    if (secondHand.hasMoved()) refresh();
}

void RewardsPage::OnPageChanged(int page) {
    refresh();
    if (page == number) later("aimateScroll", 0.5, [this] { rewardController.showNext(); });
}

void RewardsPage::ShowRewardPanel() { home.ShowPage(TabNumber::Reward); }
