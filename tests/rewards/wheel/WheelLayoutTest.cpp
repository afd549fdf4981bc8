#include "rewards/wheel/WheelLayout.h"

#include "platform/App.h"
#include "platform/Random.h"
#include "shared/prefs/RewardPrefs.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

using Config = DailySpinWheelConfig;

Config builtInConfig() {
    App app{{}};
    App::Enter in(app);
    return readRecordText<Config>(Prefs::DailyBonusInfo.get()).value();
}

/// Returns the layout of a wheel that has these segments, for a spin that pays `reward`.
WheelLayout layoutFor(std::vector<int> segments, int reward, int wheel = Config::Daily,
                      bool isFlipped = false) {
    Config config;
    config.dailyRewards = config.luckyRewards = config.bumperRewards = {reward};
    config.dailySegments = config.luckySegments = config.bumperSegments = std::move(segments);
    return WheelLayout::forSpin(config, wheel, /*earlierSpins=*/0, isFlipped);
}

// The three highest amounts are the prizes. They swap places with the amounts on the segments with medals: 0,
// 11 and 5.
TEST(WheelLayout, DailyWheelHasTheConfiguredSegments) {
    auto segments = builtInConfig().dailySegments;
    const struct {
        int reward, stopsOnSegment;
    } cases[] = {
        {.reward = 162500, .stopsOnSegment = 0},
        {.reward = 87500, .stopsOnSegment = 11},
        {.reward = 20000, .stopsOnSegment = 5},
        {.reward = 750, .stopsOnSegment = 12}, // the last segment with 750 in the configuration
    };
    for (auto& c : cases) {
        auto wheel = layoutFor(segments, c.reward);
        EXPECT_THAT(wheel.amounts, ElementsAre(162500, 375, 2500, 750, 375, 20000, 1500, 6250, 750, 7500,
                                               8750, 87500, 750, 375, 750, 12500));
        EXPECT_THAT(wheel.prizes, ElementsAre(162500, 87500, 20000));
        EXPECT_EQ(wheel.target, c.stopsOnSegment) << c.reward;
    }
}

// The second-highest amount moves to the segment with the silver medal. This segment is elsewhere on the
// bumper wheel, and on the back of the lucky wheel.
TEST(WheelLayout, EachWheelHasFixedPositionsForItsPrizes) {
    auto config = builtInConfig();
    auto bumper = WheelLayout::forSpin(config, Config::Bumper, /*earlierSpins=*/0, /*isFlipped=*/false);
    EXPECT_EQ(bumper.amounts[10], 390000) << "the bumper wheel has its silver medal on segment 10";
    EXPECT_EQ(bumper.amounts[11], 42900) << "the two amounts are swapped";

    const int secondPrize = 12500, silverMedal = 11, silverMedalOnBack = 5;
    auto lucky = layoutFor(config.luckySegments, secondPrize, Config::Lucky);
    auto flipped = layoutFor(config.luckySegments, secondPrize, Config::Lucky, /*isFlipped=*/true);
    EXPECT_EQ(lucky.target, silverMedal);
    EXPECT_EQ(flipped.target, silverMedalOnBack);
    EXPECT_EQ(flipped.reward(), secondPrize);
}

TEST(WheelLayout, PrizesAreDifferentAmountsIfPossible) {
    EXPECT_THAT(layoutFor({10, 10, 9, 10, 9, 8, 7}, /*reward=*/7).prizes, ElementsAre(10, 9, 8));
    EXPECT_THAT(layoutFor({10, 10, 9}, /*reward=*/9).prizes, ElementsAre(10, 10, 9))
        << "there are only two different amounts for three prizes";
}

/// Tries random configurations. If no segment has the paid amount, one segment may change to show it, but no
/// other configured amount may get lost.
TEST(WheelLayout, StopsOnThePaidAmountWithAnyConfiguration) {
    Random random(7);
    int replacedAmounts = 0;
    for (int run = 0; run < 20000; ++run) {
        SCOPED_TRACE(run);
        int wheel = random.range(0, 3), differentAmounts = random.range(1, 20);
        bool isFlipped = random.range(0, 2);
        std::vector<int> configured(random.range(0, 20));
        for (int& amount : configured) amount = 25 * random.range(1, differentAmounts + 1);
        int reward = 25 * random.range(0, differentAmounts + 2);
        auto layout = layoutFor(configured, reward, wheel, isFlipped);

        ASSERT_EQ(layout.reward(), reward);
        auto prizeSegments = WheelLayout::prizeSegments(wheel, isFlipped);
        for (int prize = 0; prize < 3; ++prize)
            ASSERT_EQ(layout.amounts[prizeSegments[prize]], layout.prizes[prize]) << prize;
        ASSERT_TRUE(std::ranges::is_sorted(layout.prizes, std::greater()));

        configured.resize(std::min(configured.size(), size_t(WheelLayout::Segments)));
        std::vector<int> shown(layout.amounts.begin(), layout.amounts.end()), lost;
        std::ranges::sort(shown);
        std::ranges::sort(configured);
        std::ranges::set_difference(configured, shown, std::back_inserter(lost));
        bool isRewardConfigured = std::ranges::count(configured, reward) > 0;
        ASSERT_LE(lost.size(), isRewardConfigured ? 0u : 1u);
        replacedAmounts += int(lost.size());

        int otherReward = 25 * random.range(0, differentAmounts + 2);
        layout.setReward(otherReward);
        ASSERT_EQ(layout.reward(), otherReward);
    }
    EXPECT_GT(replacedAmounts, 100) << "too few runs had a reward that no segment shows";
}

} // namespace
