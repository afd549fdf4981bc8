#include "shell/waiting/RewardedVideo.h"

#include "FakeAds.h"

#include <gmock/gmock.h>

namespace {

// A place in the game shows the best-paid video if it is loaded, and otherwise a video of its own. Only then,
// the best-paid video must be requested for the next time.
TEST(RewardedVideoTest, BestPaidVideoIsRequestedAgainAfterAnOrdinaryOne) {
    struct Videos : FakeAds {
        void load(RewardedAd ad, Reply<bool>) override { requestedAds.push_back(ad); }
        bool isLoaded(RewardedAd ad) const override { return ad == loadedAd; }
        RewardedAd loadedAd;
        std::vector<RewardedAd> requestedAds;
    };
    App game{{}};
    App::Enter in{game};
    auto& ads = game.make<Videos>();
    auto& asker = game.make<Object>();
    constexpr auto BestPaid = RewardedAd::HigheCpm, OwnAd = RewardedAd::ChestTime;
    constexpr RewardedVideo video{.ownAd = OwnAd, .placement = "chest"};
    for (auto ad : {BestPaid, OwnAd}) {
        ads.loadedAd = ad;
        int rewards = 0;
        video.show({&asker, [&](bool) { ++rewards; }});
        constexpr bool WasWatchedToTheEnd = true;
        ads.endVideo(WasWatchedToTheEnd);
        for (int i = 0; i < 4; ++i) game.tick(0.05, 0);
        EXPECT_EQ(rewards, 1);
    }
    EXPECT_THAT(ads.requestedAds, testing::ElementsAre(BestPaid)) << "only after the ordinary video";
}

} // namespace
