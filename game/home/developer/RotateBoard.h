#pragma once

#include "match/board/Board.h"

/// A camera for developers who try out intro animations and a slow-motion view from the side. Normal matches
/// don't use it.
class RotateBoard : public Node {
public:
    RotateBoard(Node& parent, const char* name, Board& board) : Node(parent, name), board(board) {}

    /// Plays one of five intro animations at random: the board slides in from one of three sides, comes from
    /// far away, or starts tilted.
    void StartAnimation(std::function<void()> OnComplete = {});
    /// True while an intro animation runs.
    bool isAnimating = false;

    void SwitchTo3DCamera();
    void SwitchToNormalCamera();

    // --- Position

    /// The camera's position over the board, in board units. The board's centre is at (0, 0).
    Prop<double> x{*this, "x", 0}, z{*this, "z", 0};
    /// Size of the board; 1 is its normal size.
    Prop<double> zoom{*this, "zoom", 1};
    /// Angle in degrees; 0 is the view from straight above.
    Prop<double> tilt{*this, "tilt", 0};

private:
    void destroyed() override { SwitchToNormalCamera(); }
    Routine slideIn(Vec2 from, std::function<void()> done);
    Routine zoomIn(std::function<void()> done);
    Routine Rotate3d(std::function<void()> done);
    void endIntro(const std::function<void()>& done);

    Board& board;
};
