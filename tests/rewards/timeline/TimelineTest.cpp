#include "FakeAds.h"
#include "home/HomeWorld.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/timeline/DailyBonusPopup.h"
#include "rewards/timeline/RewardsPage.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ShopData.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/session/UserPrefs.h"
#include "time/Spans.h"

namespace {

using Span::Hour, Span::Second;

/// A guest on the page with the free rewards. Its timeline has eight steps a day, and each step pays for a
/// video.
struct TimelineTest : HomeWorld {
    FakeAds& ads = app().make<FakeAds>();

    TimelineTest() { userPrefs().TabNumber = TabNumber::Reward; }

    static RewardsPage& page() {
        return dynamic_cast<RewardsPage&>(*home().tabViewScroll.page(TabNumber::Reward));
    }
    static RewardController& timeline() { return page().rewardController; }
    /// Describes the steps in their order, such as "3 taken, 1 next, 4 locked".
    static std::string steps() {
        const char* names[] = {"taken", "next", "locked"}; // in the order of `Step::State`
        std::string all;
        auto& steps = timeline().steps;
        for (size_t i = 0; i < steps.size();) {
            int count = 0, state = steps[i].state;
            for (; i < steps.size() && steps[i].state == state; ++i) ++count;
            all += (all.empty() ? "" : ", ") + std::to_string(count) + " " + names[state];
        }
        return all;
    }
    int64_t coins() { return coinsOnServer(game.uid()); }
    int64_t gems() { return gemsOnServer(game.uid()); }
    /// Coins that the server pays for this step. The first step is 0.
    int64_t rewardOf(size_t step) { return data->configured->timeline[step].amount; }

    void startVideo(int step) { press(timeline().steps[size_t(step)].button, 0.2); }
    void endVideo(bool isWatchedToTheEnd = true) { ads.endVideo(isWatchedToTheEnd); }
    void watchVideo(int step) {
        startVideo(step);
        endVideo();
        wait(1);
    }
};

TEST_F(TimelineTest, EachVideoPaysTheNextStepOfTheDay) {
    openHome();
    EXPECT_EQ(steps(), "1 next, 7 locked");
    EXPECT_EQ(page().tab->videos, 8);
    EXPECT_FALSE(timeline().steps[1].button.press()) << "a later step can't be claimed first";
    startVideo(0);
    endVideo(/*isWatchedToTheEnd=*/false);
    wait(1);
    EXPECT_EQ(steps(), "1 next, 7 locked") << "an aborted video pays nothing";

    for (int number = 0; number < RewardConfig::Steps; ++number) {
        SCOPED_TRACE(number);
        auto& step = timeline().steps[size_t(number)];
        auto balance = [&] { return step.isGems ? gems() : coins(); };
        auto balanceBefore = balance();
        watchVideo(number);
        EXPECT_GT(balance(), balanceBefore);
        EXPECT_EQ(step.earned, 1) << "the step plays the animation of its reward once";
        EXPECT_EQ(page().tab->videos, 7 - number) << "the tab shows how many videos are left";
    }
    EXPECT_EQ(steps(), "8 taken");
    EXPECT_EQ(timeline().left.term(), "Next_in");
    EXPECT_THAT(page().tab->countdown.text(), testing::MatchesRegex("[0-9]+h [0-9]+m"));
    press(timeline().RewardNotifyButton);
    EXPECT_GT(Prefs::IsRewardNotifyMe, 0) << "a reminder is scheduled";
    EXPECT_FALSE(timeline().RewardNotifyButton.shown());

    // The day ends at midnight of the server, not of the device.
    utc = dailySpins().dailyBonusStatus->timelineEnds - 1500;
    wait(1);
    EXPECT_EQ(steps(), "8 taken");
    EXPECT_EQ(timeline().left.text(), "Next in 0m 1s") << "half a second, rounded up";
    EXPECT_EQ(page().tab->countdown.text(), "0m 1s");
    wait(2);
    EXPECT_EQ(steps(), "1 next, 7 locked");
    EXPECT_EQ(page().tab->videos, 8);
    EXPECT_FALSE(page().tab->countdown.shown());
    EXPECT_GT(Prefs::IsRewardNotifyMe, 0) << "the reminder stays until the first video of the day";
    watchVideo(0);
    EXPECT_EQ(Prefs::IsRewardNotifyMe, 0);
}

TEST_F(TimelineTest, VideoRewardIsStoredUntilTheServerPays) {
    openHome();
    auto coinsBefore = coins();
    startVideo(0);
    endVideo();
    waitWithoutServer(12);
    EXPECT_EQ(steps(), "1 next, 7 locked") << "the server hasn't paid the first step yet";
    EXPECT_TRUE(page().offline.shown());
    EXPECT_EQ(timeline().obstacle.term(), "noNetWork");
    app().scenes().load("Elsewhere");
    waitWithoutServer(1);

    wait(40); // the server answers again
    EXPECT_EQ(coins(), coinsBefore + rewardOf(0));
    openHome();
    EXPECT_EQ(steps(), "1 taken, 1 next, 6 locked");
    EXPECT_FALSE(page().offline.shown());
    wait(30);
    EXPECT_EQ(coins(), coinsBefore + rewardOf(0)) << "the reward is paid only once";
}

// The server pays yesterday's last rewards after midnight. Its answer still contains yesterday's number of
// videos, which the page must ignore.
TEST_F(TimelineTest, LateRewardsDoNotCountForTheNewDay) {
    openHome();
    for (double secondsOffline : {7, 20}) { // before and after the page's timeout
        SCOPED_TRACE(secondsOffline);
        const int lastStep = RewardConfig::Steps - 1;
        for (int step = 0; step < lastStep; ++step) watchVideo(step);
        auto balanceBefore = gems() + coins();

        utc = dailySpins().dailyBonusStatus->timelineEnds - 5 * Second;
        startVideo(lastStep);
        game.connector().isOffline = true;
        DailySpinManager::claimWithoutWheel(); // a lucky spin, which is paid late, too
        endVideo();
        wait(secondsOffline);
        game.connector().isOffline = false;
        wait(40);
        EXPECT_GT(gems() + coins(), balanceBefore);
        EXPECT_EQ(steps(), "1 next, 7 locked") << "no video was watched on the new day";
    }
}

TEST_F(TimelineTest, ServerCountOfVideosHasPriority) {
    openHome();
    watchVideo(0);
    watchVideo(1);
    // The device counts no videos for today, as with a wrong clock, or on a second device.
    Prefs::LastDateAds = "0,0";
    timeline().UpdateViews();

    auto coinsBefore = coins();
    watchVideo(0);
    wait(1);
    EXPECT_EQ(coins(), coinsBefore + rewardOf(2)) << "for the server, this was the third video";
    EXPECT_EQ(steps(), "3 taken, 1 next, 4 locked");
}

TEST_F(TimelineTest, PageExplainsThatThereAreNoVideos) {
    struct NoVideos : FakeAds {
        bool hasVideos() const override { return false; }
    };
    app().make<NoVideos>();
    openHome();
    EXPECT_EQ(page().tab->videos, 0);
    EXPECT_EQ(timeline().obstacle.term(), "NO_ADS_AVAILABLE");
    EXPECT_FALSE(timeline().steps[0].button.press()) << "each step costs a video";
    EXPECT_TRUE(page().freeRewards.dailyBonus.shown()) << "it needs no video";
}

TEST_F(TimelineTest, DailyBonusIsPaidOnceADay) {
    openHome();
    auto& bonus = page().freeRewards.dailyBonus;
    auto coinsBefore = coins();
    press(bonus);
    press(openScreen<DailyBonusPopup>().closeBtn);
    EXPECT_TRUE(bonus.glint) << "the bonus can still be claimed";

    press(bonus);
    press(openScreen<DailyBonusPopup>().saveBtn);
    EXPECT_EQ(coins(), coinsBefore + Prefs::Daily_Bonus_Coin);
    EXPECT_TRUE(bonus.used);
    press(bonus);
    EXPECT_FALSE(findScreen<DailyBonusPopup>()) << "today's bonus is already paid";

    utc += 24 * Hour;
    wait(2);
    EXPECT_TRUE(bonus.glint) << "the next bonus is available";
}

TEST_F(TimelineTest, WheelButtonsShowPricesAndOpenTheWheels) {
    openHome();
    auto* wheels = &page().freeRewards;
    EXPECT_EQ(wheels->BumperSpinButton.note.text(), data->shop->products.find("bumper_spins_3")->price);
    EXPECT_TRUE(wheels->LuckySpinButton.glint) << "a free spin is available";
    press(wheels->LuckySpinButton);
    EXPECT_EQ(scene(), SceneManager::DailyBonusScene);
    EXPECT_EQ(dailySpins().currentSpinType, DailySpinWheelConfig::Lucky);

    // After the free spins, the lucky wheel costs a video, and the daily wheel stays closed until tomorrow.
    dailySpins().claimDailyWheelBonus({});
    dailySpins().claimLuckyBoxBonus(/*forVideo=*/false, {});
    wait(1);
    openHome();
    wheels = &page().freeRewards;
    EXPECT_TRUE(wheels->DailySpinButton.used);
    EXPECT_EQ(wheels->LuckySpinButton.sign.get(), "video");
    press(wheels->DailySpinButton);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2) << "the button does nothing today";

    const int videoSpins = data->configured->bData.videoSpins;
    for (int i = 0; i < videoSpins; ++i) dailySpins().claimLuckyBoxBonus(/*forVideo=*/true, {});
    wait(1);
    EXPECT_TRUE(wheels->LuckySpinButton.used) << "no video for a spin is left";
    press(wheels->LuckySpinButton.notify);
    EXPECT_FALSE(wheels->LuckySpinButton.notify.shown()) << "the reminder is scheduled";
    utc += 4 * Hour;
    wait(2);
    EXPECT_TRUE(wheels->LuckySpinButton.glint) << "the next free spin is available";
}

} // namespace
