#include "FakeAds.h"
#include "home/HomeWorld.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/timeline/DailyBonusPopup.h"
#include "rewards/timeline/RewardsPage.h"
#include "server/numbers/ShopData.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/session/UserPrefs.h"
#include "time/Spans.h"

namespace {

using Span::Hour;

struct Timeline : HomeWorld {
    FakeAds& ads = app().make<FakeAds>();

    Timeline() { userPrefs().TabNumber = TabNumber::Reward; }

    static RewardsPage& page() {
        return dynamic_cast<RewardsPage&>(*home().tabViewScroll.page(TabNumber::Reward));
    }
    static RewardController& board() { return page().rewardController; }
    /// Returns a letter for each step of the daily rewards, such as "aac-----": "a" is achieved, "c"
    /// claimable and "-" locked.
    static std::string looks() {
        std::string all;
        for (auto& step : board().steps) all += "ac-"[step.state];
        return all;
    }
    int64_t owned(bool gems) { return serverValue("default/Y/" + game.uid() + (gems ? "/m/u" : "/m/c")); }
    void watch(int place, bool toTheEnd = true) {
        press(board().steps[size_t(place)].button, 0.2);
        ads.running(toTheEnd);
        wait(1);
    }
};

TEST_F(Timeline, EachVideoPaysTheNextStepOfTheDay) {
    visit();
    EXPECT_EQ(looks(), "c-------");
    EXPECT_EQ(page().tab->videos, 8);
    EXPECT_FALSE(board().steps[1].button.press()) << "a later step can't be claimed first";
    watch(0, false);
    EXPECT_EQ(looks(), "c-------") << "an aborted video pays nothing";

    for (int place = 0; place < RewardConfig::Steps; ++place) {
        auto& step = board().steps[size_t(place)];
        auto before = owned(step.isGems);
        watch(place);
        EXPECT_GT(owned(step.isGems), before) << place;
        EXPECT_EQ(step.earned, 1);
        EXPECT_EQ(page().tab->videos, 7 - place);
    }
    EXPECT_EQ(looks(), "aaaaaaaa");
    EXPECT_EQ(board().left.term(), "Next_in");
    EXPECT_THAT(page().tab->countdown.text(), testing::MatchesRegex("[0-9]+h [0-9]+m"));
    press(board().RewardNotifyButton);
    EXPECT_GT(Prefs::IsRewardNotifyMe, 0);
    EXPECT_FALSE(board().RewardNotifyButton.shown());

    // The day ends at midnight of the server, not of the device.
    utc = dailySpins().dailyBonusStatus->timelineEnds - 1500;
    wait(1);
    EXPECT_EQ(looks(), "aaaaaaaa");
    EXPECT_EQ(board().left.text(), "Next in 0m 1s");
    EXPECT_EQ(page().tab->countdown.text(), "0m 1s");
    wait(2);
    EXPECT_EQ(looks(), "c-------");
    EXPECT_EQ(page().tab->videos, 8);
    EXPECT_FALSE(page().tab->countdown.shown());
    EXPECT_GT(Prefs::IsRewardNotifyMe, 0) << "the reminder stays until the first video of the day";
    watch(0);
    EXPECT_EQ(Prefs::IsRewardNotifyMe, 0);
}

TEST_F(Timeline, VideoRewardIsStoredUntilTheServerPays) {
    visit();
    auto before = owned(false);
    press(board().steps[0].button, 0.2);
    auto away = std::move(server);
    ads.running(true);
    wait(12);
    EXPECT_EQ(looks(), "c-------");
    EXPECT_TRUE(page().offline.shown());
    EXPECT_EQ(board().obstacle.term(), "noNetWork");
    app().scenes().load("Elsewhere");
    wait(1);

    server = std::move(away);
    wait(40);
    EXPECT_EQ(owned(false), before + 500);
    visit();
    EXPECT_EQ(looks(), "ac------");
    EXPECT_FALSE(page().offline.shown());
    wait(30);
    EXPECT_EQ(owned(false), before + 500) << "the reward is paid only once";
}

// The server pays yesterday's last rewards after midnight. Its answer still contains yesterday's number of
// videos, which the page must ignore.
TEST_F(Timeline, LateRewardsDoNotCountForTheNewDay) {
    visit();
    for (double away : {7, 20}) { // before and after the page's timeout
        SCOPED_TRACE(away);
        for (int place = 0; place < RewardConfig::Steps - 1; ++place) watch(place);
        auto before = owned(true) + owned(false);
        utc = dailySpins().dailyBonusStatus->timelineEnds - 5000;
        press(board().steps[RewardConfig::Steps - 1].button, 0.2);
        game.connector().isOffline = true;
        DailySpinManager::claimWithoutWheel();
        ads.running(true);
        wait(away);
        game.connector().isOffline = false;
        wait(40);
        EXPECT_GT(owned(true) + owned(false), before);
        EXPECT_EQ(looks(), "c-------");
    }
}

TEST_F(Timeline, ServerCountOfVideosHasPriority) {
    visit();
    watch(0);
    watch(1);
    Prefs::LastDateAds = "0,0"; // as with a wrong clock, or on a second device
    board().UpdateViews();
    auto before = owned(false);
    watch(0);
    wait(1);
    EXPECT_EQ(owned(false), before + 500);
    EXPECT_EQ(looks(), "aaac----");
}

TEST_F(Timeline, PageExplainsThatThereAreNoVideos) {
    struct NoVideos : FakeAds {
        bool hasVideos() const override { return false; }
    };
    app().make<NoVideos>();
    visit();
    EXPECT_EQ(page().tab->videos, 0);
    EXPECT_EQ(board().obstacle.term(), "NO_ADS_AVAILABLE");
    EXPECT_FALSE(board().steps[0].button.press());
    EXPECT_TRUE(page().freeRewards.dailyBonus.shown());
}

TEST_F(Timeline, DailyBonusIsPaidOnceADay) {
    visit();
    auto& bonus = page().freeRewards.dailyBonus;
    auto before = owned(false);
    press(bonus);
    press(openScreen<DailyBonusPopup>().closeBtn);
    EXPECT_TRUE(bonus.glint) << "the bonus can still be claimed";
    press(bonus);
    press(openScreen<DailyBonusPopup>().saveBtn);
    EXPECT_EQ(owned(false), before + Prefs::Daily_Bonus_Coin);
    EXPECT_TRUE(bonus.used);
    press(bonus);
    EXPECT_FALSE(findScreen<DailyBonusPopup>());
    utc += 24 * Hour;
    wait(2);
    EXPECT_TRUE(bonus.glint);
}

TEST_F(Timeline, WheelButtonsShowPricesAndOpenTheWheels) {
    visit();
    auto* wheels = &page().freeRewards;
    EXPECT_EQ(wheels->BumperSpinButton.note.text(), data->shop->products.find("bumper_spins_3")->price);
    EXPECT_TRUE(wheels->LuckySpinButton.glint);
    press(wheels->LuckySpinButton);
    EXPECT_EQ(scene(), SceneManager::DailyBonusScene);
    EXPECT_EQ(dailySpins().currentSpinType, DailySpinWheelConfig::Lucky);

    dailySpins().claimDailyWheelBonus({});
    dailySpins().claimLuckyBoxBonus(false, {});
    wait(1);
    visit();
    wheels = &page().freeRewards;
    EXPECT_TRUE(wheels->DailySpinButton.used);
    EXPECT_EQ(wheels->LuckySpinButton.sign.get(), "video");
    press(wheels->DailySpinButton);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    for (int i = 0; i < 2; ++i) dailySpins().claimLuckyBoxBonus(true, {});
    wait(1);
    EXPECT_TRUE(wheels->LuckySpinButton.used);

    press(wheels->LuckySpinButton.notify);
    EXPECT_FALSE(wheels->LuckySpinButton.notify.shown());
    utc += 4 * Hour;
    wait(2);
    EXPECT_TRUE(wheels->LuckySpinButton.glint);
}

} // namespace
