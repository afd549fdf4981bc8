#include "app/ScreenRows.h"
#include "home/screen/MainMenuUI.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/timeline/DailyBonusPopup.h"
#include "rewards/timeline/RewardsPage.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

namespace {

/// Opens the rewards page as it looks after the player has watched this number of videos today. If `isUsedUp`
/// is true, the player has also used the other free rewards of the day.
void openOffline(int videosWatched, bool isUsedUp = false) {
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    Prefs::Daily_Bonus_Coin = 500;
    Prefs::LastDateAds = serverDay() + "," + std::to_string(videosWatched);
    if (isUsedUp) Prefs::Daily_Bonus = std::to_string(serverNow() + 80'000'000);
    auto& spins = dailySpins();
    spins.dailySpinStats = DailySpinStats{.isDailySpinAlreadyClaimed = isUsedUp, .bumperAvalibale = 3};
    spins.dailySpinStats->luckySpinTimestamp = isUsedUp ? serverNow() : 0;
    spins.dailySpinStats->dailyEnds = serverNow() + 70'000'000;
    spins.dailyBonusStatus =
        DailyBonusPojo{.dailyEnds = serverNow() + 70'000'000, .timelineEnds = serverNow() + 60'000'000};
    userPrefs().TabNumber = TabNumber::Reward;
    app().scenes().load(SceneManager::maineMenuSceneName2);
    for (int i = 0; i < 10; ++i) app().tick(0.1, 0);
}

/// Opens the rewards page as if the app were connected to a server.
void openOnline(int videosWatched, bool isUsedUp = false) {
    openOffline(videosWatched, isUsedUp);
    auto* home = dynamic_cast<MainMenuUI*>(find<HomeScreen>());
    auto& page = dynamic_cast<RewardsPage&>(*home->tabViewScroll.page(TabNumber::Reward));
    page.offline.hide();
    page.freeRewards.interactable = true;
    page.rewardController.obstacle.hide();
    if (videosWatched < RewardConfig::Steps)
        page.rewardController.steps[size_t(videosWatched)].button.interactable = true;
}

const ScreenRows timelineScreens{
    {"RewardsPage", [] { openOnline(3); }},
    {"RewardsPage/Offline", [] { openOffline(0); }},
    {"RewardsPage/UsedUp", [] { openOnline(8, /*isUsedUp=*/true); }},
    {"DailyBonusPopup",
     [] {
         Prefs::Daily_Bonus_Coin = 500;
         app().make<DailyBonusPopup>(Reply<>{});
     }},
};

} // namespace
