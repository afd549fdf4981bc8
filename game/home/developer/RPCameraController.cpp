#include "home/developer/RPCameraController.h"

#include <algorithm>
#include <cmath>

double SmoothValue::GetValue(double seconds) {
    return value += (target - value) * std::clamp(velocity * seconds, 0.0, 1.0);
}

bool SmoothValue::IsMoving() const { return std::abs(target - value) > 1e-6; }

/// Lets developers turn, tilt, move and zoom the board with the pointer, the arrow keys and the mouse wheel.
RPCameraController::RPCameraController(Node& parent, const char* name, Board& board, RotateBoard& camera)
    : Toggle(parent, name), board(board), camera(camera) {
    constexpr double Step = 0.2;
    mouse.onTouch = [this](Surface::Touch touch) {
        m_smoothMouseX.target = touch.x;
        m_smoothMouseY.target = touch.z;
    };
    axes.onTouch = [&](Surface::Touch direction) { // the arrow keys
        camera.x += Step * direction.x;
        camera.z += Step * direction.z;
    };
    ScrollWheel.onTouch = [this](Surface::Touch scroll) { m_smoothSizeScale.target -= scroll.z; };
    isOn.onChange.connect(this, [&](bool) { // back to the normal view from above
        m_smoothMouseX = m_smoothMouseY = m_smoothSizeScale = {};
        m_movingFlatDirection = 0;
        board.turn = 0;
        camera.SwitchToNormalCamera();
    });
}

/// Turns, tilts and zooms the board, as the pointer and the mouse wheel say.
void RPCameraController::frame() {
    constexpr double TurnSpeed = 120, SideAngle = 60, MaxTilt = 90;
    if (!isOn) return;
    double seconds = app().frameTime();
    double x = m_smoothMouseX.GetValue(seconds);
    m_movingFlatDirection += TurnSpeed * seconds * x * x * x; // turns slowly near the middle of the screen
    board.turn = m_movingFlatDirection + SideAngle * x;
    camera.tilt = MaxTilt * std::abs(m_smoothMouseY.GetValue(seconds));
    if (m_smoothSizeScale.IsMoving()) camera.zoom = std::exp(-2 * m_smoothSizeScale.GetValue(seconds));
}
