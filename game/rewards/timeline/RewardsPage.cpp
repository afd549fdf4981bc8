/*
 * Keeps the rewards page and its tab current. `refresh` runs when the page is enabled, when the
 * spins change, when `secondHand` reports a new second and when the player changes pages. It
 * updates the timeline before the tab, because the tab's countdown depends on the `watched` count
 * set there.
 */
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
    rewardController.watched.onChange.connect(this, [this](int) { updateTab(); });
}

void RewardsPage::refresh() {
    freeRewards.FreeCoin_Status();
    rewardController.UpdateViews();
    bool isOffline = cloud().session.isOffline();
    offline.show(isOffline);
    freeRewards.interactable = !isOffline;
    updateTab();
}

void RewardsPage::updateTab() {
    if (!tab) return;
    tab->videos = tutorials().isNewPlayer() ? 0 : rewardController.videosLeft();
    // Without rewarded videos the countdown would promise nothing, so the time becomes 0, which
    // hides it.
    auto timeLeft = hasRewardedVideos() ? rewardController.timeToNewVideos() : 0;
    tab->countdown = timeLeftText(timeLeft, TimeForms::Tab);
    tab->countdown.show(timeLeft > 0);
    tab->glow = !isPageOpen && DirectAssetSale::isUnseen();
}

void RewardsPage::frame() {
    if (secondHand.updateSecond()) refresh();
}

void RewardsPage::OnPageChanged(int page) {
    // Set before `refresh`, because `updateTab` reads it to switch off the glow on the open page.
    isPageOpen = page == number;
    refresh();
    constexpr double ScrollDelay = 0.5;
    if (isPageOpen) later("aimateScroll", ScrollDelay, [this] { rewardController.scrollToNext(); });
}

void RewardsPage::ShowRewardPanel() { home.ShowPage(TabNumber::Reward); }
