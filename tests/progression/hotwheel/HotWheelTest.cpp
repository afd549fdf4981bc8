#include "progression/hotwheel/HotWheel.h"

#include "platform/Screen.h"

#include <gtest/gtest.h>

namespace {

struct WheelScreen : Screen {
    WheelScreen() : Screen("WheelScreen", Layer::Scene) {}
    HotWheel wheel{*this, "wheel"};
};

/// The result can arrive at any time, even before the wheel turns. The frame rate varies, too.
TEST(HotWheel, StopsAtTheGivenColor) {
    constexpr double MaxDegreesPerSecond = 560;
    App game{{.seed = 5}};
    App::Enter in(game);
    auto& wheel = game.make<WheelScreen>().wheel;
    Random random(3);
    int stops = 0;
    wheel.onRest = [&] { ++stops; };
    for (int run = 0; run < 300; ++run) {
        SCOPED_TRACE(run);
        double frameSeconds = random.between(0.004, 0.12);
        double secondsToResult = run % 5 ? random.between(0, 9) : 0;
        auto color = ColorCodeEnum(random.range(1, 4));
        double turned = 0; // in degrees
        auto runFrame = [&] {
            double before = wheel.angle;
            game.tick(frameSeconds, 0);
            double step = wheel.angle - before;
            if (step < -180) step += 360 * std::ceil(-step / 360); // the angle starts again from 0
            EXPECT_GE(step, -1e-6) << "the wheel turns in one direction only";
            EXPECT_LE(step, MaxDegreesPerSecond * frameSeconds + 1e-6);
            turned += step;
        };

        wheel.StartRotation();
        for (double t = 0; t < secondsToResult; t += frameSeconds) runFrame();
        wheel.StopRotation(color);
        turned = 0;
        for (double t = 0; wheel.isTouchon && t < 2 * HotWheel::LandingSeconds; t += frameSeconds) runFrame();
        EXPECT_FALSE(wheel.isTouchon) << "the wheel still turns";
        EXPECT_EQ(stops, run + 1);
        EXPECT_GT(turned, 500) << "the wheel turns more than once after the result";
        EXPECT_EQ(wheel.color(), color);
        EXPECT_NEAR(std::remainder(wheel.angle, HotWheel::SegmentAngle), 0, 1e-6)
            << "the wheel stops in the middle of a segment";
    }
}

TEST(HotWheel, ResetDoesNotReportThatTheWheelHasStopped) {
    App game{{}};
    App::Enter in(game);
    auto& wheel = game.make<WheelScreen>().wheel;
    bool isStopReported = false;
    wheel.onRest = [&] { isStopReported = true; };
    wheel.StartRotation();
    wheel.StopRotation(ColorCodeEnum::PINK);
    game.tick(1, 0);
    wheel.ResetWheel();
    for (int i = 0; i < 100; ++i) game.tick(0.1, 0);
    EXPECT_FALSE(isStopReported);
}

} // namespace
