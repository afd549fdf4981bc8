#include "FakeAds.h"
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
#include "shell/toasts/ToastManager.h"
#include "store/purchases/TestStorePage.h"
#include "time/Spans.h"

using testing::HasSubstr;

namespace {

using Config = DailySpinWheelConfig;
using Stage = SetWheelValues::Stage;

using Span::Day, Span::Hour;

/// A guest who can take the first spin of the daily wheel, and a free spin of the lucky wheel.
struct WheelTest : HomeWorld {
    static constexpr double CoinShowerSeconds = 4; ///< coins fall after the wheel has stopped

    const Config& config = data->configured->bData;
    FakeAds& ads = app().make<FakeAds>();

    WheelTest() {
        wait(1);
        dailySpins().refetchState();
        wait(0.5);
    }
    SetWheelValues& openWheel(Config::Wheel wheel = Config::Daily) {
        dailySpins().currentSpinType = wheel;
        sceneManager().GoToDailyBonusScene();
        wait(1);
        return openScreen<SetWheelValues>();
    }
    int64_t coins() { return coinsOnServer(game.uid()); }
    void setFriendsOnServer(int count) { setServerValue("economy/S/" + game.uid() + "/b/f", count); }
    /// Returns the text of the segment under the pointer.
    static std::string amountUnderPointer() {
        auto& screen = openScreen<SetWheelValues>();
        int segment = int(std::lround(screen.rotatewheel.angle / RotateWheel::Step)) % WheelLayout::Segments;
        return screen.wheel[size_t(segment)].amount.text();
    }
    static std::string shortText(int64_t amount) { return Formatter::AbbreviateNumber(amount); }

    void startSpin(double thenSeconds) {
        press(openScreen<SetWheelValues>().offer.DailySpinBtn, thenSeconds);
    }
    void watchVideo(Button& button, bool toTheEnd = true) {
        press(button, 0);
        ads.endVideo(toTheEnd);
        wait(0.5);
    }
    void spinUntilTheWheelStops() { startSpin(RotateWheel::SpinTime + 0.2); }
    void spinAndCollect() {
        startSpin(RotateWheel::SpinTime + CoinShowerSeconds + 0.5);
        auto& screen = openScreen<SetWheelValues>();
        if (screen.stage == Stage::Claim) press(screen.skip);
        wait(3);
    }
};

TEST_F(WheelTest, DailySpinStopsOnThePaidAmount) {
    const int prize = config.dailyRewards[0], bonusForFirstDay = config.streakBonuses[0];
    auto coinsBefore = coins();
    auto& screen = openWheel();
    auto balanceBefore = screen.cointext.text();
    EXPECT_TRUE(screen.pinkoutlinetop.cells[0].isCurrent) << "the bonus for the first day in a row";

    startSpin(1);
    EXPECT_EQ(coins() - coinsBefore, prize + bonusForFirstDay)
        << "the coins are paid at the start of the spin";
    wait(RotateWheel::SpinTime);
    EXPECT_EQ(screen.stage, Stage::Shower);
    EXPECT_EQ(amountUnderPointer(), shortText(prize));
    EXPECT_EQ(screen.cointext.text(), balanceBefore)
        << "the balance doesn't change before the result is shown";

    wait(CoinShowerSeconds);
    EXPECT_EQ(screen.stage, Stage::Claim);
    // The result lists the coins of the wheel (`SB`), for days in a row, and for friends, and their sum
    // (`TB`).
    auto& result = screen.rewardPanal;
    EXPECT_EQ(result.SB.text(), shortText(prize));
    EXPECT_EQ(result.DB.text(), shortText(bonusForFirstDay));
    EXPECT_FALSE(result.FB.shown()) << "the player has no bonus for friends";
    EXPECT_EQ(result.TB.text(), shortText(prize + bonusForFirstDay));

    press(result.claimBtn, 1.2);
    EXPECT_EQ(screen.cointext.text(), shortText(coins()));
    wait(1);
    EXPECT_EQ(screen.wheelType, Config::Lucky) << "the lucky wheel is offered next";
    EXPECT_EQ(screen.stage, Stage::Offer);
    EXPECT_TRUE(screen.offer.DailySpinBtn.shown());
}

TEST_F(WheelTest, SpinCannotBeInterrupted) {
    auto& screen = openWheel();
    auto expectNoWayOut = [&] {
        auto stage = screen.stage.get();
        app().back();
        EXPECT_FALSE(screen.backBtn.press() || screen.skip.press());
        EXPECT_EQ(screen.stage, stage);
    };
    startSpin(1);
    EXPECT_EQ(screen.stage, Stage::Spin);
    expectNoWayOut();
    wait(4);
    EXPECT_EQ(screen.stage, Stage::Shower);
    expectNoWayOut();

    wait(CoinShowerSeconds);
    EXPECT_EQ(screen.stage, Stage::Claim);
    back();
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2) << "the player may leave when the result is shown";
}

TEST_F(WheelTest, HomeOpensIfNoOtherWheelIsOffered) {
    const int NoOtherWheel = 0;
    Prefs::SpinType = NoOtherWheel; // the wheel that is offered after the daily one
    openWheel();
    spinAndCollect();
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
}

TEST_F(WheelTest, CoinsArePaidEvenIfThePlayerLeaves) {
    size_t day = 0;
    for (double secondsAfterStart : {0.1, 2.0, 6.0, 9.0}) {
        SCOPED_TRACE(secondsAfterStart);
        auto coinsBefore = coins();
        openWheel();
        startSpin(secondsAfterStart);
        sceneManager().GoToMainMenu(); // not with the back key, which has no effect during a spin
        wait(1);
        EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
        EXPECT_EQ(coins() - coinsBefore, config.dailyRewards[day] + config.streakBonuses[day]);
        pauseApp(Day); // until the next daily spin
        ++day;
    }
}

TEST_F(WheelTest, WheelTurnsUntilTheServerHasPaid) {
    auto coinsBefore = coins();
    auto& screen = openWheel();
    startSpin(0);
    waitWithoutServer(6);
    EXPECT_EQ(screen.stage, Stage::Spin) << "a spin usually takes only 4 seconds";

    wait(1); // the server answers, and the wheel slows down
    EXPECT_EQ(screen.stage, Stage::Spin);
    wait(2.5);
    EXPECT_EQ(screen.stage, Stage::Shower);
    EXPECT_EQ(amountUnderPointer(), shortText(config.dailyRewards[0]));
    EXPECT_EQ(coins() - coinsBefore, config.dailyRewards[0] + config.streakBonuses[0]);
}

TEST_F(WheelTest, LateAnswerIsAnnouncedAndPaidOnce) {
    auto coinsBefore = coins();
    auto& screen = openWheel();
    startSpin(0);
    waitWithoutServer(10.5); // the app stops waiting for the answer after 10 seconds
    EXPECT_EQ(screen.stage, Stage::Next) << "there is nothing to collect yet";
    EXPECT_EQ(amountUnderPointer(), "") << "the prize isn't known yet";
    EXPECT_EQ(openScreen<Toast>().text.term(), "Reward_follows");

    waitWithoutServer(3);
    wait(10);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    EXPECT_EQ(coins() - coinsBefore, config.dailyRewards[0] + config.streakBonuses[0]);
    EXPECT_TRUE(dailySpins().dailySpinStats->isDailySpinAlreadyClaimed);
}

TEST_F(WheelTest, VideoSpinIsPaidEvenAfterLeaving) {
    auto& screen = openWheel(Config::Lucky);
    spinAndCollect();
    ASSERT_EQ(screen.stage, Stage::Offer);
    EXPECT_FALSE(screen.offer.DailySpinBtn.shown()) << "the free spin is used";
    EXPECT_THAT(screen.offer.timertext.text(), HasSubstr("03h 59m")) << "one spin is free every 4 hours";
    EXPECT_EQ(screen.offer.noOfads, config.videoSpins) << "the number of videos that pay for a spin";

    watchVideo(screen.offer.LuckySpinBtn, /*toTheEnd=*/false);
    EXPECT_EQ(screen.stage, Stage::Offer) << "an aborted video doesn't start a spin";

    // Another scene opens while the player watches the video. The spin must be paid nevertheless.
    auto coinsBefore = coins();
    press(screen.offer.LuckySpinBtn, 0);
    app().scenes().load("Elsewhere");
    wait(0.2);
    ads.endVideo(/*isWatchedToTheEnd=*/true);
    wait(1);
    EXPECT_EQ(coins() - coinsBefore, config.luckyRewards[1]) << "this was the second lucky spin";

    // One more video can be watched before the next free spin.
    auto& reopened = openWheel(Config::Lucky);
    EXPECT_EQ(reopened.offer.noOfads, config.videoSpins - 1);
    watchVideo(reopened.offer.LuckySpinBtn);
    wait(12);
    EXPECT_EQ(reopened.offer.noOfads, 0);
    EXPECT_FALSE(reopened.offer.LuckySpinBtn.press());
    pauseApp(4 * Hour);
    EXPECT_TRUE(reopened.offer.DailySpinBtn.shown()) << "the next free spin is available";
}

TEST_F(WheelTest, WheelShowsThePaidNotTheExpectedAmount) {
    auto& screen = openWheel(Config::Lucky);
    data->configured->bData.luckyRewards = {4321}; // the app still expects the old amount
    spinUntilTheWheelStops();
    EXPECT_EQ(amountUnderPointer(), shortText(4321));
    EXPECT_EQ(screen.stage, Stage::Shower);
}

TEST_F(WheelTest, FriendsBonusNeedsTheSocialSignIn) {
    auto setFriends = [this](int count) {
        Prefs::FriendsCounForFb = count;
        setFriendsOnServer(count);
    };
    const auto bonusFor10 = std::to_string(*config.friendBonuses.find("10"));
    const auto bonusFor15 = std::to_string(*config.friendBonuses.find("15"));

    // A guest gets no bonus for friends, but can sign in.
    setFriends(10);
    auto& friendBonuses = openWheel().pinkoutlinebottom;
    for (auto& bonus : friendBonuses.cells) EXPECT_FALSE(bonus.isReached);
    press(friendBonuses.FbloginBtn);
    press(openScreen<LoginPopup>().FbButton, 0);
    pickAccount(Asha, 4);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2) << "home shows the gems for the first sign-in";

    setFriends(10);
    auto& screen = openWheel();
    EXPECT_FALSE(screen.pinkoutlinebottom.FbloginBtn.shown());
    auto& secondBonus = screen.pinkoutlinebottom.cells[1];
    EXPECT_EQ(secondBonus.count, 10) << "the friends that this bonus needs";
    EXPECT_TRUE(secondBonus.isCurrent);
    spinUntilTheWheelStops();
    EXPECT_EQ(screen.rewardPanal.FB.text(), bonusFor10) << "the bonus for friends in the result";

    // The bonus depends on the server's number of friends, not on the app's, which is still 10.
    pauseApp(Day);
    setFriendsOnServer(15);
    auto& nextDay = openWheel();
    spinUntilTheWheelStops();
    EXPECT_EQ(nextDay.rewardPanal.FB.text(), bonusFor15);
    EXPECT_EQ(amountUnderPointer(), shortText(config.dailyRewards[1])) << "the second daily spin";
}

TEST_F(WheelTest, SpinClaimedOnAnotherDeviceIsNotPaidAgain) {
    auto& screen = openWheel();
    // Claims the daily spin on the server without notifying the app, as a second device would.
    cloud().call("claimDailyBonusCoins", {{"tz", "Africa/Abidjan"}}, {});
    wait(0.2);

    auto coinsBefore = coins();
    startSpin(2);
    EXPECT_EQ(screen.stage, Stage::Next) << "there is nothing to collect";
    wait(2);
    EXPECT_EQ(coins(), coinsBefore);
    EXPECT_EQ(screen.wheelType, Config::Lucky) << "the lucky wheel is offered next";
    EXPECT_EQ(screen.stage, Stage::Offer);
}

TEST_F(WheelTest, BumperSpinsAreBoughtAndSpent) {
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

    auto coinsBefore = coins();
    spinUntilTheWheelStops();
    EXPECT_EQ(coins() - coinsBefore, config.bumperRewards[0]);
    EXPECT_EQ(amountUnderPointer(), shortText(config.bumperRewards[0]));
    wait(CoinShowerSeconds);
    press(screen.rewardPanal.claimBtn, 3);
    EXPECT_EQ(screen.offer.spins, 2);
}

TEST_F(WheelTest, WheelOpensAtHomeOnceADayUnlessClaimed) {
    auto wheelOpensAtHome = [this] {
        // Keeps all other popups of the day closed.
        auto dayOfLastWheel = Prefs::DailyBonusClaimDate.get();
        markDailyPopupsSeen();
        Prefs::DailyBonusClaimDate = dayOfLastWheel;
        app().scenes().load("Elsewhere");
        wait(12); // the minimum time between daily popups
        openHome(2);
        return findScreen<SetWheelValues>() != nullptr;
    };
    Prefs::DailyBonusClaimDate = ""; // home hasn't opened the wheel on any day
    openHome(2);
    ASSERT_TRUE(findScreen<SetWheelValues>());
    back();
    EXPECT_FALSE(findScreen<SetWheelValues>());
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    EXPECT_FALSE(wheelOpensAtHome()) << "it was already shown today";

    pauseApp(Day);
    ASSERT_TRUE(wheelOpensAtHome());
    spinAndCollect();
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);

    pauseApp(Day);
    dailySpins().claimDailyWheelBonus({});
    wait(0.5);
    EXPECT_FALSE(wheelOpensAtHome()) << "today's spin is already claimed";
}

} // namespace
