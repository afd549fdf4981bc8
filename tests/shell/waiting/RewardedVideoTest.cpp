#include "shell/waiting/RewardedVideo.h"

#include "FakeAds.h"

#include <gmock/gmock.h>

namespace {

TEST(RewardedVideoTest, BestPaidVideoIsRequestedAgainAfterAnOrdinaryOne) {
    struct Videos : FakeAds {
        void load(RewardedAd ad, Reply<bool>) override { wanted.push_back(ad); }
        bool isLoaded(RewardedAd ad) const override { return ad == there; }
        RewardedAd there;
        std::vector<RewardedAd> wanted;
    };
    App game{{}};
    App::Enter in{game};
    auto& ads = game.make<Videos>();
    auto& asker = game.make<Object>();
    constexpr RewardedVideo video{RewardedAd::ChestTime, "chest"};
    for (auto there : {RewardedAd::HigheCpm, RewardedAd::ChestTime}) {
        ads.there = there;
        int earned = 0;
        video.show({&asker, [&](bool) { ++earned; }});
        ads.running(true);
        for (int i = 0; i < 4; ++i) game.tick(0.05, 0);
        EXPECT_EQ(earned, 1);
    }
    EXPECT_THAT(ads.wanted, testing::ElementsAre(RewardedAd::HigheCpm));
}

} // namespace
