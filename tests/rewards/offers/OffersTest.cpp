#include "FakeAds.h"
#include "backend/claims/RewardClaims.h"
#include "home/HomeWorld.h"
#include "rewards/offers/AddPopUpHandler.h"
#include "rewards/offers/FreeCoinGemsPopUp.h"
#include "server/numbers/RewardsData.h"
#include "shared/Formatter.h"
#include "shared/prefs/ShopPrefs.h"
#include "time/Spans.h"

namespace {

/// Fixture with a guest who hasn't seen today's offers yet.
struct Offers : HomeWorld {

    FakeAds& ads = app().make<FakeAds>();

    Offers() {
        Prefs::GameLaunchRewardClaimDate = "";
        Prefs::HOME_VIDEO2 = 0;
    }
    int64_t owned(const char* what) { return serverValue("default/Y/" + game.uid() + "/m/" + what); }
    void watch(Button& button, double thenSeconds = 0.5) {
        press(button, 0);
        ads.running(true);
        wait(thenSeconds);
    }
    /// Opens the home screen again, after the minimum time between daily popups.
    void comeHome() {
        // Marks today's wheel and gift as claimed. Otherwise, their popups would open before the offer.
        Prefs::DailyBonusClaimDate = serverDay();
        Prefs::RewardDayClaim = std::vector<bool>(7, true);
        app().scenes().load("Elsewhere");
        wait(12);
        visit(2);
    }
    void sleep(int64_t milliseconds) {
        utc += milliseconds;
        wait(3);
    }
};

TEST_F(Offers, VideoForCoinsIsOfferedOnceADay) {
    for (int day = 0; day < 2; ++day) {
        comeHome();
        auto before = owned("c");
        auto& popup = openScreen<AddPopUpHandler>();
        EXPECT_EQ(popup.coins.text(), "1K");
        watch(popup.watchBtn);
        EXPECT_TRUE(popup.paid);
        EXPECT_EQ(owned("c") - before, 1000);
        wait(2);
        EXPECT_EQ(home().topBar.coins.text(), Formatter::AbbreviateNumber(owned("c")));
        EXPECT_FALSE(findScreen<AddPopUpHandler>());
        comeHome();
        EXPECT_FALSE(findScreen<AddPopUpHandler>());
        sleep(Span::Day);
    }
    comeHome();
    press(openScreen<AddPopUpHandler>().closeBtn);
    comeHome();
    EXPECT_FALSE(findScreen<AddPopUpHandler>()) << "the player has declined today's offer";
}

TEST_F(Offers, NoOfferWithoutVideosOrCoins) {
    sendAway<Ads>();
    comeHome();
    EXPECT_FALSE(findScreen<AddPopUpHandler>());
    app().make<FakeAds>();
    data->rewards->gameLaunch = 0;
    sleep(Span::Day);
    comeHome();
    EXPECT_FALSE(findScreen<AddPopUpHandler>());
}

// In the first case, the server receives the claim, but doesn't answer in time. In the second case, the
// connection is lost before the claim is sent.
TEST_F(Offers, WatchedVideoIsPaidOnceAfterALateAnswer) {
    for (bool isCut : {false, true}) {
        SCOPED_TRACE(isCut);
        comeHome();
        auto before = owned("c");
        auto& popup = openScreen<AddPopUpHandler>();
        press(popup.watchBtn, 0);
        if (isCut) {
            game.connector().isOffline = true;
            wait(3);
            ads.running(true);
            wait(12);
        } else {
            ads.running(true);
            waitWithoutServer(12);
        }
        app().scenes().load("Elsewhere");
        game.connector().isOffline = false;
        wait(12);
        EXPECT_EQ(owned("c") - before, 1000);
        sleep(Span::Day);
    }
}

// The app is killed before or after the server has paid the reward.
TEST_F(Offers, WatchedVideoIsPaidOnceAfterAKill) {
    for (bool wasHeard : {false, true}) {
        SCOPED_TRACE(wasHeard);
        auto& device = guest(true);
        auto coinsOf = [&] { return serverValue("default/Y/" + device.uid() + "/m/c").get<int64_t>(); };
        auto before = coinsOf();
        {
            Game::In there(device);
            device.connector().isOffline = !wasHeard;
            wait(wasHeard ? 0 : 1);
            claimReward("RewardDailyBonusFunctions-onRewardGameLaunch", {{"v", 1}}, [](auto&) { FAIL(); });
            if (wasHeard) {
                device.app->tick(Frame, utc); // sends the claim, but doesn't receive the answer
                server->step(utc);
            }
        }
        EXPECT_EQ(coinsOf() - before, wasHeard ? 1000 : 0);
        for (int runs = 0; runs < 2; ++runs) {
            restart(device);
            signIn(device);
            wait(3);
            EXPECT_EQ(coinsOf() - before, 1000);
        }
    }
}

TEST_F(Offers, EachVideoPaysItsCoinsOrGems) {
    Prefs::GameLaunchRewardClaimDate = serverDay();
    Prefs::TimelinePopupRewardDate = "";
    comeHome();
    EXPECT_FALSE(findScreen<FreeCoinGemsPopUp>()) << "the offer is disabled";
    Prefs::HOME_VIDEO2 = 1;
    comeHome();
    auto& popup = openScreen<FreeCoinGemsPopUp>();
    auto coins = owned("c"), gems = owned("u");
    EXPECT_EQ(popup.coins.amount.text() + popup.coins.videos.text() + popup.coins.next.text(), "2.25K×3+500");
    watch(popup.coins.watchBtn);
    EXPECT_EQ(popup.coins.amount.text() + popup.coins.videos.text() + popup.coins.next.text(), "1,750×2+750");
    EXPECT_EQ(owned("c") - coins, 500);
    for (int i = 0; i < 2; ++i) watch(popup.coins.watchBtn);
    EXPECT_FALSE(popup.coins.watchBtn.press());
    wait(2);
    EXPECT_FALSE(popup.coins.shown());
    press(popup.closeBtn);
    comeHome();
    EXPECT_FALSE(findScreen<FreeCoinGemsPopUp>());

    Prefs::TimelinePopupRewardDate = "";
    comeHome();
    auto& rest = openScreen<FreeCoinGemsPopUp>();
    EXPECT_FALSE(rest.coins.shown());
    for (int i = 0; i < 3; ++i) watch(rest.gems.watchBtn);
    wait(2);
    EXPECT_FALSE(findScreen<FreeCoinGemsPopUp>());
    EXPECT_EQ(owned("c") - coins, 2250);
    EXPECT_EQ(owned("u") - gems, 6);
    Prefs::TimelinePopupRewardDate = "";
    comeHome();
    EXPECT_FALSE(findScreen<FreeCoinGemsPopUp>()) << "all videos of the day were watched";
}

} // namespace
