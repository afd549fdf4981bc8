#pragma once

#include "match/board/Striker.h"

#include <functional>

/// Animates a striker that enters or leaves the board. The striker touches nothing meanwhile. If `enter` or
/// `leave` is called during a movement, only the new callback will run.
class StrikerEntrance : public Object {
public:
    enum Stage { Shown, Leaving, Hidden, Entering };

    StrikerEntrance(Object& parent, Striker& striker, double seconds = 0.6);

    Stage stage() const;
    bool isMoving() const { return way != Shown; }

    /// Moves the striker onto the board, to the position `base`. Then calls `arrived`.
    void enter(Vec2 base, std::function<void()> arrived);
    /// Moves the striker from `base` over the nearest edge of the board, and hides it. Then calls `gone`.
    void leave(Vec2 base, std::function<void()> gone);
    /// Ends the current animation at once. The callback runs as usual.
    void finish();

private:
    void go(Stage stage, Vec2 to, std::function<void()> then);
    Routine slide();
    void arrive();

    Striker& striker;
    const double seconds;
    /// `Entering` or `Leaving` while the striker moves, otherwise `Shown`.
    Stage way = Shown;
    Vec2 end;
    std::function<void()> done;
};
