#pragma once

#include "platform/Node.h"
#include "platform/Signal.h"

/// The turning face of a wheel, and the click of each peg that passes the pointer.
class RotateWheel : public Node {
public:
    using Node::Node;

    /// Seconds from the push to the stop.
    static constexpr double SpinTime = 4.1;
    /// Degrees from one segment to the next.
    static constexpr double Step = 22.5;

    /// Degrees clockwise. With k steps segment k lies under the pointer.
    Prop<double> angle{*this, "angle", 0};
    /// Too fast to be read.
    Prop<bool> isFast{*this, "isFast", false};

    /// Pushes it, to come to rest on that segment.
    void OnSpinDown(int target);
    /// It slows down only after this: before, it doesn't know that there is something to stop on.
    void mayStop() { isFree = true; }

    Signal<> onRest;

private:
    void frame() override;
    void turn();
    void stop();
    /// Seconds since the push.
    double age() const;

    bool isTouchon = false, isFree = false, isCoasting = false;
    double pushedAt = 0, waited = 0, clickedAt = 0;
    double _startAngle = 0, _finalAngle = 0;
};
