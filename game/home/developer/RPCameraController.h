#pragma once

#include "home/developer/RotateBoard.h"
#include "platform/Surface.h"

/// Follows a target value smoothly, even if the target jumps.
struct SmoothValue {
    double target = 0, value = 0, velocity = 10;

    double GetValue(double seconds);
    bool IsMoving() const;
};

/// A free camera over the board, for developers. The pointer turns and tilts the board, the wheel zooms, and
/// the arrow keys move the board.
class RPCameraController : public Toggle {
public:
    RPCameraController(Node& parent, const char* name, Board& board, RotateBoard& camera);

    /// The pointer's position on the screen, from -1 to 1.
    Surface mouse{*this, "mouse"};
    /// Arrow keys and the mouse wheel are reported as touches. For example, the right arrow key reports a
    /// touch at (1, 0).
    Surface axes{*this, "axes"}, ScrollWheel{*this, "ScrollWheel"};

private:
    void frame() override;

    Board& board;
    RotateBoard& camera;
    double m_movingFlatDirection = 0;
    SmoothValue m_smoothMouseX, m_smoothMouseY, m_smoothSizeScale;
};
