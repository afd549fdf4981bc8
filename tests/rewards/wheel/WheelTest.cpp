#include "backend/cloud/Cloud.h"
#include "backend/login/LoginPopup.h"
#include "home/HomeWorld.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/spins/SpinPrefs.h"
#include "rewards/wheel/SetWheelValues.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ShopData.h"
#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Ads.h"
#include "shell/toasts/ToastManager.h"
#include "store/purchases/TestStorePage.h"
#include "time/Spans.h"

using testing::HasSubstr;

namespace {

using Config = DailySpinWheelConfig;
using Stage = SetWheelValues::Stage;

using Span::Hour;

/// Fake adverts that are always loaded. The test decides whether the player watches them to the end.
struct Videos : Object, Ads {
    Videos() { standIn<Ads>(*this); }
    void load(RewardedAd, Reply<bool> done) override { done(true); }
    bool isLoaded(RewardedAd) const override { return true; }
    void show(RewardedAd, Reply<bool> done) override {
        if (isLong)
            running = done;
        else
            done(isWatched);
    }
    void request(InterstitialAd) override {}
    bool canShow(InterstitialAd) const override { return false; }
    void show(InterstitialAd, Reply<> done) override { done(); }

    bool isWatched = true;
    bool isLong = false; ///< the video runs until the test calls `running`
    Reply<bool> running;
};

struct Wheels : HomeWorld {
    const Config& config = data->configured->bData;
    Videos& videos = app().make<Videos>();

    Wheels() {
        wait(1);
        dailySpins().isDailyBonusAvailable({});
        wait(0.5);
    }
    SetWheelValues& openWheel(int type = Config::Daily) {
        dailySpins().currentSpinType = type;
        sceneManager().GoToDailyBonusScene();
        wait(1);
        return wheel();
    }
    static SetWheelValues& wheel() { return openScreen<SetWheelValues>(); }
    int64_t coins() { return serverValue("default/Y/" + game.uid() + "/m/c"); }
    /// Returns the text of the segment under the pointer.
    static std::string pointedAt() {
        int segment = int(std::lround(wheel().rotatewheel.angle / RotateWheel::Step)) % 16;
        return wheel().wheel[size_t(segment)].amount.text();
    }
    static std::string text(int64_t amount) { return Formatter::AbbreviateNumber(amount); }
    void spin(double thenSeconds = RotateWheel::SpinTime + 0.2) {
        press(wheel().offer.DailySpinBtn, thenSeconds);
    }
    /// Spins the wheel, and waits until its coins are collected.
    void spinAndTake() {
        spin(RotateWheel::SpinTime + 4.5);
        if (wheel().stage == Stage::Claim) press(wheel().skip);
        wait(3);
    }
    /// Moves the clock forward in one step, as if the app had been paused.
    void sleep(double hours) {
        utc += int64_t(hours * Hour);
        wait(3);
    }
};

TEST_F(Wheels, DailySpinStopsOnThePaidAmount) {
    auto before = coins();
    auto& screen = openWheel();
    auto shownBefore = screen.cointext.text();
    EXPECT_EQ(screen.pinkoutlinetop.cells[0].isCurrent, true);
    spin(1);
    EXPECT_EQ(coins() - before, config.dailyRewards[0] + config.streakBonuses[0])
        << "the coins are paid at the start of the spin";
    wait(RotateWheel::SpinTime);
    EXPECT_EQ(screen.stage, Stage::Shower);
    EXPECT_EQ(pointedAt(), text(config.dailyRewards[0]));
    EXPECT_EQ(screen.cointext.text(), shownBefore) << "the counter doesn't change before the result is shown";
    wait(4);
    EXPECT_EQ(screen.stage, Stage::Claim);
    EXPECT_EQ(screen.rewardPanal.SB.text(), text(config.dailyRewards[0]));
    EXPECT_EQ(screen.rewardPanal.DB.text(), text(config.streakBonuses[0]));
    EXPECT_FALSE(screen.rewardPanal.FB.shown());
    EXPECT_EQ(screen.rewardPanal.TB.text(), text(config.dailyRewards[0] + config.streakBonuses[0]));
    press(screen.rewardPanal.claimBtn, 1.2);
    EXPECT_EQ(screen.cointext.text(), text(coins()));
    wait(1);
    EXPECT_EQ(screen.wheelType, Config::Lucky) << "the lucky wheel is offered next";
    EXPECT_EQ(screen.stage, Stage::Offer);
    EXPECT_TRUE(screen.offer.DailySpinBtn.shown());
}

TEST_F(Wheels, SpinCannotBeInterrupted) {
    auto& screen = openWheel();
    for (auto stage : {Stage::Spin, Stage::Shower, Stage::Claim}) {
        stage == Stage::Spin ? spin(1) : wait(4);
        if (stage == Stage::Claim) break;
        app().back();
        EXPECT_FALSE(screen.backBtn.press() || screen.skip.press());
        EXPECT_EQ(screen.stage, stage);
    }
    EXPECT_EQ(screen.stage, Stage::Claim);
    back();
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
}

TEST_F(Wheels, HomeOpensIfThereIsNoOtherWheel) {
    Prefs::SpinType = 0;
    openWheel();
    spinAndTake();
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
}

TEST_F(Wheels, CoinsArePaidEvenIfThePlayerLeaves) {
    for (double when : {0.1, 2.0, 6.0, 9.0}) {
        SCOPED_TRACE(when);
        auto before = coins();
        openWheel();
        spin(when);
        sceneManager().GoToMainMenu(); // something opens home
        wait(1);
        EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
        EXPECT_GE(coins() - before, config.dailyRewards[0]);
        sleep(24);
    }
}

TEST_F(Wheels, WheelTurnsUntilTheServerHasPaid) {
    auto before = coins();
    auto& screen = openWheel();
    press(screen.offer.DailySpinBtn, 0);
    waitWithoutServer(6);
    EXPECT_EQ(screen.stage, Stage::Spin);
    wait(1);
    EXPECT_EQ(screen.stage, Stage::Spin);
    wait(2.5);
    EXPECT_EQ(screen.stage, Stage::Shower);
    EXPECT_EQ(pointedAt(), text(config.dailyRewards[0]));
    EXPECT_EQ(coins() - before, config.dailyRewards[0] + config.streakBonuses[0]);
}

TEST_F(Wheels, LateAnswerIsAnnouncedAndPaidOnce) {
    auto before = coins();
    auto& screen = openWheel();
    press(screen.offer.DailySpinBtn, 0);
    waitWithoutServer(10.5);
    EXPECT_EQ(screen.stage, Stage::Next);
    EXPECT_EQ(pointedAt(), "") << "the pointer must not show an amount";
    EXPECT_EQ(openScreen<Toast>().text.term(), "Reward_follows");
    waitWithoutServer(3);
    wait(10);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    // The server's answer was late. The coins must be paid nevertheless, but only once.
    EXPECT_EQ(coins() - before, config.dailyRewards[0] + config.streakBonuses[0]);
    EXPECT_TRUE(dailySpins().dailySpinStats->isDailySpinAlreadyClaimed);
}

TEST_F(Wheels, VideoSpinIsPaidEvenAfterLeaving) {
    auto& screen = openWheel(Config::Lucky);
    spinAndTake();
    ASSERT_EQ(screen.stage, Stage::Offer);
    EXPECT_FALSE(screen.offer.DailySpinBtn.shown());
    EXPECT_THAT(screen.offer.timertext.text(), HasSubstr("03h 59m"));
    EXPECT_EQ(screen.offer.noOfads, config.videoSpins);

    videos.isWatched = false;
    press(screen.offer.LuckySpinBtn, 0.5);
    EXPECT_EQ(screen.stage, Stage::Offer);

    // Another scene opens while the player watches the video. The spin must be paid nevertheless.
    videos.isWatched = true;
    videos.isLong = true;
    auto before = coins();
    press(screen.offer.LuckySpinBtn, 0);
    app().scenes().load("Elsewhere");
    wait(0.2);
    videos.running(true);
    videos.isLong = false;
    wait(1);
    EXPECT_EQ(coins() - before, config.luckyRewards[1]) << "the wheel's screen is already closed";
    auto& again = openWheel(Config::Lucky);
    EXPECT_EQ(again.offer.noOfads, config.videoSpins - 1);
    press(again.offer.LuckySpinBtn, 12);
    EXPECT_EQ(again.offer.noOfads, 0);
    EXPECT_FALSE(again.offer.LuckySpinBtn.press());
    sleep(4);
    EXPECT_TRUE(again.offer.DailySpinBtn.shown()) << "the next free spin is available";
}

TEST_F(Wheels, WheelShowsThePaidNotTheExpectedAmount) {
    auto& screen = openWheel(Config::Lucky);
    data->configured->bData.luckyRewards = {4321};
    spin();
    EXPECT_EQ(pointedAt(), text(4321));
    EXPECT_EQ(screen.stage, Stage::Shower);
}

TEST_F(Wheels, FriendsBonusNeedsTheSocialSignIn) {
    auto friendsAre = [this](int count) {
        Prefs::FriendsCounForFb = count;
        setServerValue("economy/S/" + game.uid() + "/b/f", count);
    };
    friendsAre(10);
    auto& row = openWheel().pinkoutlinebottom;
    for (auto& cell : row.cells) EXPECT_FALSE(cell.isReached);
    press(row.FbloginBtn);
    press(openScreen<LoginPopup>().FbButton, 0);
    pick(Asha, 4);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    friendsAre(10);
    auto& screen = openWheel();
    EXPECT_FALSE(screen.pinkoutlinebottom.FbloginBtn.shown());
    EXPECT_TRUE(screen.pinkoutlinebottom.cells[1].isCurrent);
    spin();
    EXPECT_EQ(screen.rewardPanal.FB.text(), "200");
    // The bonus for friends must depend on the server's number of friends (15), not on the app's (10).
    sleep(24);
    setServerValue("economy/S/" + game.uid() + "/b/f", 15);
    openWheel();
    spin();
    EXPECT_EQ(wheel().rewardPanal.FB.text(), "300");
    EXPECT_EQ(pointedAt(), text(config.dailyRewards[1]));
}

TEST_F(Wheels, SpinClaimedOnAnotherDeviceIsNotPaidAgain) {
    auto& screen = openWheel();
    // Claims the daily spin on the server without notifying the app, as a second device would.
    cloud().call("claimDailyBonusCoins", {{"tz", "Africa/Abidjan"}}, {});
    wait(0.2);
    auto before = coins();
    spin(2);
    EXPECT_EQ(screen.stage, Stage::Next);
    wait(2);
    EXPECT_EQ(coins(), before);
    EXPECT_EQ(screen.wheelType, Config::Lucky);
    EXPECT_EQ(screen.stage, Stage::Offer);
}

TEST_F(Wheels, BumperSpinsAreBoughtAndSpent) {
    auto& screen = openWheel(Config::Bumper);
    EXPECT_EQ(screen.offer.bumperTxt.text(),
              "3 spins for " + data->shop->products.find("bumper_spins_3")->price);
    press(screen.offer.BumperBtn, 0.5);
    press(openScreen<TestStorePage>().cancelBtn, 1);
    ASSERT_TRUE(screen.offer.BumperBtn.canTouch()) << "a cancelled purchase can be repeated";
    press(screen.offer.BumperBtn, 0.5);
    press(openScreen<TestStorePage>().buyBtn, 2);
    ASSERT_TRUE(screen.offer.DailySpinBtn.shown());
    EXPECT_EQ(screen.offer.spins, 3);
    auto before = coins();
    spin();
    EXPECT_EQ(coins() - before, config.bumperRewards[0]);
    EXPECT_EQ(pointedAt(), text(config.bumperRewards[0]));
    wait(4);
    press(screen.rewardPanal.claimBtn, 3);
    EXPECT_EQ(screen.offer.spins, 2);
}

TEST_F(Wheels, WheelOpensAtHomeOnceADayUnlessClaimed) {
    auto comesHome = [this] {
        auto seen = Prefs::DailyBonusClaimDate.get();
        markDailyPopupsSeen();
        Prefs::DailyBonusClaimDate = seen;
        app().scenes().load("Elsewhere");
        wait(12);
        visit(2);
        return findScreen<SetWheelValues>() != nullptr;
    };
    Prefs::DailyBonusClaimDate = "";
    visit(2);
    ASSERT_TRUE(findScreen<SetWheelValues>());
    back();
    EXPECT_FALSE(findScreen<SetWheelValues>());
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    EXPECT_FALSE(comesHome());
    sleep(24);
    ASSERT_TRUE(comesHome());
    spinAndTake();
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    sleep(24);
    dailySpins().claimDailyWheelBonus({});
    wait(0.5);
    EXPECT_FALSE(comesHome());
}

} // namespace
