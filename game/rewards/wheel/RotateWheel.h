#pragma once

#include "platform/Node.h"
#include "platform/Signal.h"

/// The turning part of a prize wheel. Plays a click for each peg that passes the pointer.
class RotateWheel : public Node {
public:
    using Node::Node;

    /// Seconds from the start of a spin to its end, unless the wheel has to wait for `allowStop`.
    static constexpr double SpinTime = 4.1;
    /// Degrees from one segment to the next.
    static constexpr double Step = 22.5;

    /// Angle of the wheel in degrees, clockwise. At `k * Step`, segment k is under the pointer.
    Prop<double> angle{*this, "angle", 0};
    /// True while the wheel turns too fast for its amounts to be readable.
    Prop<bool> isFast{*this, "isFast", false};

    /// Starts the wheel. It will stop on segment `target`.
    void OnSpinDown(int target);
    /// Allows the wheel to slow down and stop. Called once the server has answered, because the prize isn't
    /// certain before.
    void allowStop() { canStop = true; }

    Signal<> onStopped;

private:
    void frame() override;
    void updateAngle();
    void stop();
    /// Seconds since the wheel was started.
    double elapsed() const;

    bool isTouchon = false, canStop = false, isCoasting = false;
    double startedAt = 0, waitTime = 0, lastClickAt = 0;
    double _startAngle = 0, _finalAngle = 0;
};
