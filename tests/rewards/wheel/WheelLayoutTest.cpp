#include "rewards/wheel/WheelLayout.h"

#include "platform/App.h"
#include "platform/Random.h"
#include "shared/prefs/RewardPrefs.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

using Config = DailySpinWheelConfig;

/// Returns the built-in configuration of the wheels.
Config configured() {
    App app{{}};
    App::Enter in(app);
    return readRecordText<Config>(Prefs::DailyBonusInfo.get()).value();
}

/// Returns the layout of a wheel that has these segments and pays `reward`.
WheelLayout laidOut(std::vector<int> segments, int result, int wheel = Config::Daily,
                    bool isFlipped = false) {
    Config config;
    config.dailyRewards = config.luckyRewards = config.bumperRewards = {result};
    config.dailySegments = config.luckySegments = config.bumperSegments = std::move(segments);
    return WheelLayout::forSpin(config, wheel, 0, isFlipped);
}

TEST(WheelLayout, DailyWheelHasTheConfiguredSegments) {
    auto segments = configured().dailySegments;
    for (auto [result, target] : std::map<int, int>{{750, 12}, {162500, 0}, {20000, 5}, {87500, 11}}) {
        auto wheel = laidOut(segments, result);
        EXPECT_THAT(wheel.amounts, ElementsAre(162500, 375, 2500, 750, 375, 20000, 1500, 6250, 750, 7500,
                                               8750, 87500, 750, 375, 750, 12500));
        EXPECT_THAT(wheel.prizes, ElementsAre(162500, 87500, 20000));
        EXPECT_EQ(wheel.target, target) << result;
    }
}

TEST(WheelLayout, EachWheelHasFixedPositionsForItsPrizes) {
    auto config = configured();
    auto bumper = WheelLayout::forSpin(config, Config::Bumper, 0, false);
    EXPECT_EQ(bumper.amounts[10], 390000);
    EXPECT_EQ(bumper.amounts[11], 42900) << "the two amounts are swapped";
    auto lucky = laidOut(config.luckySegments, 12500, Config::Lucky);
    auto flipped = laidOut(config.luckySegments, 12500, Config::Lucky, true);
    EXPECT_EQ(lucky.target, 11);
    EXPECT_EQ(flipped.target, 5);
    EXPECT_EQ(flipped.reward(), 12500);
}

TEST(WheelLayout, PrizesAreDifferentAmountsIfPossible) {
    EXPECT_THAT(laidOut({10, 10, 9, 10, 9, 8, 7}, 7).prizes, ElementsAre(10, 9, 8));
    EXPECT_THAT(laidOut({10, 10, 9}, 9).prizes, ElementsAre(10, 10, 9));
}

/// If the wheel has no segment with the paid amount, only one segment may change to show it.
TEST(WheelLayout, StopsOnThePaidAmountWithAnyConfiguration) {
    Random random(7);
    int missing = 0;
    for (int run = 0; run < 20000; ++run) {
        SCOPED_TRACE(run);
        int wheel = random.range(0, 3), kinds = random.range(1, 20);
        bool isFlipped = random.range(0, 2);
        std::vector<int> segments(random.range(0, 20));
        for (int& amount : segments) amount = 25 * random.range(1, kinds + 1);
        int result = 25 * random.range(0, kinds + 2);
        auto layout = laidOut(segments, result, wheel, isFlipped);

        ASSERT_EQ(layout.reward(), result);
        auto places = WheelLayout::prizeSegments(wheel, isFlipped);
        for (int prize = 0; prize < 3; ++prize)
            ASSERT_EQ(layout.amounts[places[prize]], layout.prizes[prize]) << prize;
        ASSERT_TRUE(std::ranges::is_sorted(layout.prizes, std::greater()));

        segments.resize(std::min(segments.size(), size_t(WheelLayout::Segments)));
        std::vector<int> shown(layout.amounts.begin(), layout.amounts.end()), lost;
        std::ranges::sort(shown);
        std::ranges::sort(segments);
        std::ranges::set_difference(segments, shown, std::back_inserter(lost));
        ASSERT_LE(lost.size(), size_t(!std::ranges::count(segments, result)));
        missing += int(lost.size());

        int paid = 25 * random.range(0, kinds + 2);
        layout.setReward(paid);
        ASSERT_EQ(layout.reward(), paid);
    }
    EXPECT_GT(missing, 100) << "results that no segment shows have been tried";
}

} // namespace
