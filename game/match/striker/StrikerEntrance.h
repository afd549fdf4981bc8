#pragma once

#include "match/board/Striker.h"

#include <functional>

/// Animates a striker that enters or leaves the board. The striker slides and fades for 0.6 seconds by
/// default, and touches nothing meanwhile. A new call replaces the current animation: a striker that is
/// leaving turns round if it is called back.
class StrikerEntrance : public Object {
public:
    enum Stage { Shown, Leaving, Hidden, Entering };

    StrikerEntrance(Object& parent, Striker& striker, double seconds = 0.6);

    Stage stage() const;
    bool isMoving() const { return way != Shown; }

    /// Moves the striker to `base`. `arrived` is called at the end, unless the striker is sent away before.
    void enter(Vec2 base, std::function<void()> arrived);
    /// Moves the striker off the board, on the side of `base`. `gone` is called at the end.
    void leave(Vec2 base, std::function<void()> gone);
    /// Ends the current animation at once. The callback runs as usual.
    void finish();

private:
    void go(Stage stage, Vec2 to, std::function<void()> then);
    Routine slide();
    void arrive();

    Striker& striker;
    const double seconds;
    /// The current movement. `Shown` if the striker doesn't move.
    Stage way = Shown;
    Vec2 end;
    std::function<void()> done;
};
