#include "match/striker/StrikerEntrance.h"

#include <algorithm>

namespace {
double easeOut(double part) { return 1 - std::pow(1 - part, 3); }
} // namespace

StrikerEntrance::StrikerEntrance(Object& parent, Striker& striker, double seconds)
    : Object(parent), striker(striker), seconds(seconds) {}

StrikerEntrance::Stage StrikerEntrance::stage() const { return striker.shown() ? way : Hidden; }

void StrikerEntrance::enter(Vec2 base, std::function<void()> arrived) {
    if (stage() == Hidden) {
        striker.place(base * BoardSheet::OffBoardFactor);
        striker.opacity = 0;
        striker.show();
    }
    go(Entering, base, std::move(arrived));
}

void StrikerEntrance::leave(Vec2 base, std::function<void()> gone) {
    go(Leaving, base * BoardSheet::OffBoardFactor, std::move(gone));
    if (!striker.shown()) finish();
}

void StrikerEntrance::go(Stage stage, Vec2 to, std::function<void()> then) {
    done = std::move(then);
    if (way == stage && end == to) return;
    way = stage;
    end = to;
    striker.scale = 1;
    striker.body().setActive(false);
    stop("slide");
    run("slide", slide());
}

Routine StrikerEntrance::slide() {
    Vec2 start = striker.position();
    double seen = striker.opacity, goal = way == Entering ? 1 : 0;
    for (double t = 0; t < 1;) {
        co_await nextFrame();
        t = std::min(t + app().frameTime() / seconds, 1.0);
        striker.place(start + (end - start) * float(easeOut(t)));
        striker.opacity = seen + (goal - seen) * t;
    }
    arrive();
}

void StrikerEntrance::arrive() {
    bool stays = std::exchange(way, Shown) == Entering;
    striker.place(end);
    striker.opacity = stays ? 1 : 0;
    if (stays)
        striker.body().setActive(true);
    else
        striker.hide();
    if (auto then = std::exchange(done, nullptr)) then();
}

void StrikerEntrance::finish() {
    if (!isMoving()) return;
    stop("slide");
    arrive();
}
