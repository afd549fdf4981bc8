#include "rewards/timeline/RewardsPage.h"

#include "backend/cloud/Cloud.h"
#include "rewards/spins/DailySpinManager.h"
#include "shared/services/Ads.h"
#include "shared/session/Tutorials.h"
#include "store/sales/DirectAssetSale.h"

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
    tab->videos = tutorials().isNewPlayer() ? 0 : rewardController.videosLeft();
    auto left = hasRewardedVideos() ? rewardController.untilNewOnes() : 0;
    tab->countdown = timeLeftText(left, TimeForms::Tab);
    tab->countdown.show(left > 0);
    tab->glow = !isChosen && DirectAssetSale::isNews();
}

void RewardsPage::frame() {
    if (secondHand.hasMoved()) refresh();
}

void RewardsPage::OnPageChanged(int page) {
    isChosen = page == number;
    refresh();
    if (isChosen) later("aimateScroll", 0.5, [this] { rewardController.showNext(); });
}

void RewardsPage::ShowRewardPanel() { home.ShowPage(TabNumber::Reward); }
