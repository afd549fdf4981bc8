#include "match/striker/StrikerEntrance.h"

#include <algorithm>

namespace {
double easeOut(double progress) { return 1 - std::pow(1 - progress, 3); }
} // namespace

StrikerEntrance::StrikerEntrance(Object& parent, Striker& striker, double seconds)
    : Object(parent), striker(striker), seconds(seconds) {}

StrikerEntrance::Stage StrikerEntrance::stage() const { return striker.shown() ? movement : Hidden; }

void StrikerEntrance::enter(Vec2 base, std::function<void()> onArrived) {
    if (stage() == Hidden) {
        striker.place(base * BoardSheet::OffBoardFactor);
        striker.opacity = 0;
        striker.show();
    }
    startMove(Entering, base, std::move(onArrived));
}

void StrikerEntrance::leave(Vec2 base, std::function<void()> onGone) {
    startMove(Leaving, base * BoardSheet::OffBoardFactor, std::move(onGone));
    if (!striker.shown()) finish();
}

void StrikerEntrance::startMove(Stage stage, Vec2 target, std::function<void()> callback) {
    onDone = std::move(callback);
    if (movement == stage && destination == target) return; // the striker is already on its way there
    movement = stage;
    destination = target;
    striker.scale = 1; // a striker that fell into a pocket was drawn smaller
    striker.body().setActive(false);
    stop("slide");
    run("slide", slide());
}

Routine StrikerEntrance::slide() {
    Vec2 start = striker.position();
    double startOpacity = striker.opacity, endOpacity = movement == Entering ? 1 : 0;
    for (double t = 0; t < 1;) {
        co_await nextFrame();
        t = std::min(t + app().frameTime() / seconds, 1.0);
        striker.place(start + (destination - start) * float(easeOut(t)));
        striker.opacity = startOpacity + (endOpacity - startOpacity) * t;
    }
    finishMove();
}

void StrikerEntrance::finishMove() {
    bool isEntering = movement == Entering;
    movement = Shown;
    striker.place(destination);
    striker.opacity = isEntering ? 1 : 0;
    if (isEntering)
        striker.body().setActive(true);
    else
        striker.hide();
    auto callback = std::exchange(onDone, nullptr); // `callback` can start a new movement
    if (callback) callback();
}

void StrikerEntrance::finish() {
    if (!isMoving()) return;
    stop("slide");
    finishMove();
}
