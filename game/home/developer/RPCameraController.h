#pragma once

#include "home/developer/RotateBoard.h"
#include "platform/Surface.h"

/// Follows a value that leaps.
struct SmoothValue {
    double target = 0, value = 0, velocity = 10;

    double GetValue(double seconds);
    bool IsMoving() const;
};

/// Free look over the board, while it is on: the pointer turns and tilts it, the wheel brings it nearer, and
/// the arrow keys move it.
class RPCameraController : public Toggle {
public:
    RPCameraController(Node& parent, const char* name, Board& board, RotateBoard& camera);

    /// Where the pointer is on the screen, -1 to 1.
    Surface mouse{*this, "mouse"};
    /// Touched at each push of an arrow key, and of the wheel, with how far it goes.
    Surface axes{*this, "axes"}, ScrollWheel{*this, "ScrollWheel"};

private:
    void frame() override;

    Board& board;
    RotateBoard& camera;
    double m_movingFlatDirection = 0;
    SmoothValue m_smoothMouseX, m_smoothMouseY, m_smoothSizeScale;
};
