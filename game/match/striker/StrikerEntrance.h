#pragma once

#include "match/board/Striker.h"

#include <functional>

/// Brings a striker onto its base line and takes it off the board: it slides and fades for 0.6 s, or as told.
/// On its way it touches nothing. What was asked for last counts: called back on its way out, it turns round.
class StrikerEntrance : public Object {
public:
    enum Stage { Shown, Leaving, Hidden, Entering };

    StrikerEntrance(Object& parent, Striker& striker, double seconds = 0.6);

    Stage stage() const;
    bool isMoving() const { return way != Shown; }

    /// To `base`; `arrived` runs once it stands there, unless it is sent away before.
    void enter(Vec2 base, std::function<void()> arrived);
    /// Off the board on the side of `base`.
    void leave(Vec2 base, std::function<void()> gone);
    /// Ends the way at once, with all that comes after it.
    void finish();

private:
    void go(Stage stage, Vec2 to, std::function<void()> then);
    Routine slide();
    void arrive();

    Striker& striker;
    const double seconds;
    /// `Shown` while it doesn't move.
    Stage way = Shown;
    Vec2 end;
    std::function<void()> done;
};
