#include "home/developer/RotateBoard.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

/// An easing curve from 0 to 1 that overshoots and swings back, the common function `easeOutElastic`.
double elasticOut(double progress) {
    return progress >= 1 ? 1
                         : 1 + std::pow(2, -10 * progress) *
                                   std::sin((10 * progress - 0.75) * 2 * std::numbers::pi / 3);
}

} // namespace

void RotateBoard::StartAnimation(std::function<void()> OnComplete) {
    constexpr Vec2 Sides[] = {{-6, 0}, {6, 0}, {0, -9}};
    constexpr int IntroCount = 5, ZoomIn = 3; // below `ZoomIn`: the board slides in from one of `Sides`
    for (auto* other : {"fly", "come", "Rotate3d"}) stop(other);
    SwitchToNormalCamera();
    board.revealed = false; // hides strikers and sliders until the animation ends
    isAnimating = true;
    int intro = app().random().range(0, IntroCount);
    if (intro < ZoomIn)
        run("fly", slideIn(Sides[intro], std::move(OnComplete)));
    else if (intro == ZoomIn)
        run("come", zoomIn(std::move(OnComplete)));
    else
        run("Rotate3d", Rotate3d(std::move(OnComplete)));
}

Routine RotateBoard::slideIn(Vec2 from, std::function<void()> done) {
    for (double progress = 0; progress < 1; co_await nextFrame()) {
        progress = std::min(1.0, progress + app().frameTime());
        x = from.x * (1 - elasticOut(progress));
        z = from.z * (1 - elasticOut(progress));
    }
    endIntro(done);
}

Routine RotateBoard::zoomIn(std::function<void()> done) {
    constexpr double StartDistance = 10 / 5.8; // the normal distance of the camera is 1
    for (double progress = 0; progress < 1; co_await nextFrame()) {
        progress = std::min(1.0, progress + app().frameTime());
        zoom = 1 / (StartDistance + (1 - StartDistance) * elasticOut(progress));
    }
    endIntro(done);
}

/// An intro animation. The board starts tilted and slightly enlarged, and turns at constant speed until it is
/// seen from above. Then it shrinks to its normal size.
Routine RotateBoard::Rotate3d(std::function<void()> done) {
    constexpr double StartTilt = 60, TurnSeconds = 2, SettleSeconds = 0.5, Near = 0.1;
    zoom = 1 + Near;
    for (double progress = 0; progress < 1; co_await nextFrame()) {
        progress = std::min(1.0, progress + app().frameTime() / TurnSeconds);
        tilt = StartTilt * (1 - progress);
    }
    for (double progress = 0; progress < 1; co_await nextFrame()) {
        progress = std::min(1.0, progress + app().frameTime() / SettleSeconds);
        zoom = 1 + Near * (1 - progress);
    }
    endIntro(done);
}

void RotateBoard::endIntro(const std::function<void()>& done) {
    board.revealed = true;
    isAnimating = false;
    if (done) done();
}

// --- Side view

void RotateBoard::SwitchTo3DCamera() {
    constexpr double SlowMotion = 0.2, SideTilt = 50;
    app().timeScale = SlowMotion;
    tilt = SideTilt;
}

void RotateBoard::SwitchToNormalCamera() {
    app().timeScale = 1;
    for (auto* axis : {&x, &z, &tilt}) *axis = 0;
    zoom = 1;
}
