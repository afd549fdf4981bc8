#include "home/developer/RPCameraController.h"

#include <algorithm>
#include <cmath>

double SmoothValue::GetValue(double seconds) {
    return value += (target - value) * std::clamp(velocity * seconds, 0.0, 1.0);
}

bool SmoothValue::IsMoving() const { return std::abs(target - value) > 1e-6; }

RPCameraController::RPCameraController(Node& parent, const char* name, Board& board, RotateBoard& camera)
    : Toggle(parent, name), board(board), camera(camera) {
    constexpr double Step = 0.2;
    mouse.onTouch = [this](Surface::Touch at) {
        m_smoothMouseX.target = at.x;
        m_smoothMouseY.target = at.z;
    };
    axes.onTouch = [&](Surface::Touch way) {
        camera.x += Step * way.x;
        camera.z += Step * way.z;
    };
    ScrollWheel.onTouch = [this](Surface::Touch way) { m_smoothSizeScale.target -= way.z; };
    isOn.onChange.connect(this, [&](bool) {
        m_smoothMouseX = m_smoothMouseY = m_smoothSizeScale = {};
        m_movingFlatDirection = 0;
        board.turn = 0;
        camera.SwitchToNormalCamera();
    });
}

void RPCameraController::frame() {
    constexpr double TurnSpeed = 120, Aside = 60, Slant = 90;
    if (!isOn) return;
    double seconds = app().frameTime();
    double x = m_smoothMouseX.GetValue(seconds);
    m_movingFlatDirection += TurnSpeed * seconds * x * x * x;
    board.turn = m_movingFlatDirection + Aside * x;
    camera.tilt = Slant * std::abs(m_smoothMouseY.GetValue(seconds));
    if (m_smoothSizeScale.IsMoving()) camera.zoom = std::exp(-2 * m_smoothSizeScale.GetValue(seconds));
}
