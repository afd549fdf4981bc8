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
    bool isMoving() const { return movement != Shown; }

    /// Moves the striker onto the board, to the position `base`. Then calls `onArrived`.
    void enter(Vec2 base, std::function<void()> onArrived);
    /// Moves the striker from `base` over the nearest edge of the board, and hides it. Then calls `onGone`.
    void leave(Vec2 base, std::function<void()> onGone);
    /// Ends the current animation at once. The callback runs as usual.
    void finish();

private:
    void startMove(Stage stage, Vec2 target, std::function<void()> callback);
    Routine slide();
    void finishMove();

    Striker& striker;
    const double seconds;
    /// `Entering` or `Leaving` while the striker moves, otherwise `Shown`.
    Stage movement = Shown;
    Vec2 destination;
    std::function<void()> onDone;
};
