#pragma once

#include "match/board/Board.h"

/// A camera over the board, for who tries out how a match could begin and be seen: it flies in, and there is
/// a second one that looks from the side in slow motion. Matches begin without. The board is flat, so what
/// turns in space is drawn as its shadow.
class RotateBoard : public Node {
public:
    RotateBoard(Node& parent, const char* name, Board& board) : Node(parent, name), board(board) {}

    /// One of five ways in: from three sides, from far above, and out of a slant.
    void StartAnimation(std::function<void()> OnComplete = {});
    /// An intro is running, and the sliders are yet to come.
    bool isAnimating = false;

    void SwitchTo3DCamera();
    void SwitchToNormalCamera();

    // --- Where it is

    /// Beside the board's middle, in board units.
    Prop<double> x{*this, "x", 0}, z{*this, "z", 0};
    /// How large the board looks; 1 is as usual.
    Prop<double> zoom{*this, "zoom", 1};
    /// From straight above, in degrees.
    Prop<double> tilt{*this, "tilt", 0};

private:
    void destroyed() override { SwitchToNormalCamera(); }
    Routine fly(Vec2 from, std::function<void()> done);
    Routine come(std::function<void()> done);
    Routine Rotate3d(std::function<void()> done);
    void finish(const std::function<void()>& done);

    Board& board;
};
