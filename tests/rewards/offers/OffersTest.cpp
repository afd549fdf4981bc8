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

using OneVideoOffer = AddPopUpHandler;        ///< pays coins for one video a day
using SeveralVideosOffer = FreeCoinGemsPopUp; ///< pays for three videos with coins, and three with gems

/// Fixture with a guest who hasn't seen today's offers yet. The second offer is disabled.
struct OffersTest : HomeWorld {
    FakeAds& ads = app().make<FakeAds>();
    const int64_t coinsForVideo = data->rewards->gameLaunch;

    OffersTest() {
        Prefs::GameLaunchRewardClaimDate = "";
        enableSeveralVideosOffer(false);
    }
    static void enableSeveralVideosOffer(bool isEnabled = true) { Prefs::HOME_VIDEO2 = int(isEnabled); }
    /// Lets the offer with several videos open again, although it was already shown today.
    static void forgetThatSeveralVideosOfferWasShown() { Prefs::TimelinePopupRewardDate = ""; }

    int64_t coins() { return coinsOnServer(game.uid()); }
    int64_t gems() { return gemsOnServer(game.uid()); }
    void watchVideo(Button& button) {
        press(button, 0);
        endVideo();
        wait(0.5);
    }
    void endVideo() { ads.endVideo(/*isWatchedToTheEnd=*/true); }
    /// Opens the home screen again. Today's wheel and gift are marked as claimed, because their popups would
    /// open before the offer.
    void returnHome() {
        Prefs::DailyBonusClaimDate = serverDay();
        Prefs::RewardDayClaim = std::vector<bool>(7, true);
        HomeWorld::returnHome();
    }
    void goToNextDay() {
        utc += Span::Day;
        wait(3);
    }
};

TEST_F(OffersTest, VideoForCoinsIsOfferedOnceADay) {
    for (int day = 0; day < 2; ++day) {
        returnHome();
        auto coinsBefore = coins();
        auto& offer = openScreen<OneVideoOffer>();
        EXPECT_EQ(offer.coins.text(), "1K") << "the server pays 1,000 coins";
        watchVideo(offer.watchBtn);
        EXPECT_TRUE(offer.paid);
        EXPECT_EQ(coins() - coinsBefore, coinsForVideo);
        wait(2);
        EXPECT_EQ(home().topBar.coins.text(), Formatter::AbbreviateNumber(coins()));
        EXPECT_FALSE(findScreen<OneVideoOffer>());

        returnHome();
        EXPECT_FALSE(findScreen<OneVideoOffer>()) << "today's video is already watched";
        goToNextDay();
    }
    returnHome();
    press(openScreen<OneVideoOffer>().closeBtn);
    returnHome();
    EXPECT_FALSE(findScreen<OneVideoOffer>()) << "the player has declined today's offer";
}

TEST_F(OffersTest, NoOfferWithoutVideosOrCoins) {
    removeService<Ads>();
    returnHome();
    EXPECT_FALSE(findScreen<OneVideoOffer>()) << "there are no videos";

    app().make<FakeAds>();
    data->rewards->gameLaunch = 0;
    goToNextDay();
    returnHome();
    EXPECT_FALSE(findScreen<OneVideoOffer>()) << "the server pays no coins";
}

// In the first case, the server receives the claim, but doesn't answer in time. In the second case, the
// connection is lost before the claim is sent.
TEST_F(OffersTest, WatchedVideoIsPaidOnceAfterALateAnswer) {
    for (bool isConnectionLost : {false, true}) {
        SCOPED_TRACE(isConnectionLost);
        returnHome();
        auto coinsBefore = coins();
        press(openScreen<OneVideoOffer>().watchBtn, 0);
        if (isConnectionLost) {
            game.connector().isOffline = true;
            wait(3);
            endVideo();
            wait(12);
        } else {
            endVideo();
            waitWithoutServer(12);
        }
        app().scenes().load("Elsewhere");
        game.connector().isOffline = false;
        wait(12);
        EXPECT_EQ(coins() - coinsBefore, coinsForVideo);
        goToNextDay();
    }
}

// The app is killed before or after the server has paid the reward.
TEST_F(OffersTest, WatchedVideoIsPaidOnceAfterAKill) {
    for (bool isPaidBeforeKill : {false, true}) {
        SCOPED_TRACE(isPaidBeforeKill);
        auto& device = guest(StoresData);
        auto coinsBefore = coinsOnServer(device);
        {
            Game::In in(device);
            device.connector().isOffline = !isPaidBeforeKill;
            wait(isPaidBeforeKill ? 0 : 1);
            claimReward("RewardDailyBonusFunctions-onRewardGameLaunch", {{"v", 1}},
                        [](auto&) { FAIL() << "the app must not get the answer before the kill"; });
            if (isPaidBeforeKill) {
                device.app->tick(Frame, utc); // sends the claim, but doesn't receive the answer
                server->step(utc);
            }
        }
        EXPECT_EQ(coinsOnServer(device) - coinsBefore, isPaidBeforeKill ? coinsForVideo : 0);
        for (int restarts = 0; restarts < 2; ++restarts) {
            restart(device);
            signIn(device);
            wait(3);
            EXPECT_EQ(coinsOnServer(device) - coinsBefore, coinsForVideo) << "an unpaid claim is sent again";
        }
    }
}

// The videos pay 500, 750 and 1,000 coins, and 1, 2 and 3 gems. The offer shows the sum of those that are
// left.
TEST_F(OffersTest, EachVideoPaysItsCoinsOrGems) {
    Prefs::GameLaunchRewardClaimDate = serverDay(); // keeps the other offer closed
    forgetThatSeveralVideosOfferWasShown();
    returnHome();
    EXPECT_FALSE(findScreen<SeveralVideosOffer>()) << "the offer is disabled";
    enableSeveralVideosOffer();
    returnHome();

    auto& offer = openScreen<SeveralVideosOffer>();
    auto coinsBefore = coins(), gemsBefore = gems();
    auto expectCoinsOffer = [&](const char* sum, const char* videosLeft, const char* nextReward) {
        EXPECT_EQ(offer.coins.amount.text(), sum);
        EXPECT_EQ(offer.coins.videos.text(), videosLeft);
        EXPECT_EQ(offer.coins.next.text(), nextReward);
    };
    expectCoinsOffer("2.25K", "×3", "+500");
    watchVideo(offer.coins.watchBtn);
    expectCoinsOffer("1,750", "×2", "+750");
    EXPECT_EQ(coins() - coinsBefore, 500);
    for (int i = 0; i < 2; ++i) watchVideo(offer.coins.watchBtn);
    EXPECT_FALSE(offer.coins.watchBtn.press());
    wait(2);
    EXPECT_FALSE(offer.coins.shown()) << "all three videos for coins were watched";
    press(offer.closeBtn);
    returnHome();
    EXPECT_FALSE(findScreen<SeveralVideosOffer>()) << "it opens only once a day";

    forgetThatSeveralVideosOfferWasShown();
    returnHome();
    auto& offerOfGems = openScreen<SeveralVideosOffer>();
    EXPECT_FALSE(offerOfGems.coins.shown());
    for (int i = 0; i < 3; ++i) watchVideo(offerOfGems.gems.watchBtn);
    wait(2);
    EXPECT_FALSE(findScreen<SeveralVideosOffer>());
    EXPECT_EQ(coins() - coinsBefore, 500 + 750 + 1000);
    EXPECT_EQ(gems() - gemsBefore, 1 + 2 + 3);

    forgetThatSeveralVideosOfferWasShown();
    returnHome();
    EXPECT_FALSE(findScreen<SeveralVideosOffer>()) << "all videos of the day were watched";
}

} // namespace
