#pragma once

#include "platform/Node.h"
#include "platform/Signal.h"
#include "records/HotWheel.h"
#include "shared/services/Clips.h"

namespace Clip {
inline constexpr SoundEffect BetsClosed{"bets-closed"};
inline constexpr SoundEffect Heartbeat{"heartbeat"}; ///< played each second of the draw
} // namespace Clip

/// The spinning wheel on the hot wheel's screen. It doesn't choose the result: `StopRotation` receives the
/// colour, and the wheel stops on a segment of that colour.
class HotWheel : public Node {
public:
    using Node::Node;

    /// The angle of one segment, in degrees.
    static constexpr double SegmentAngle = 360.0 / HotWheelSegments::Count;
    /// Seconds from `StopRotation` until the wheel stops.
    static constexpr double LandingSeconds = 3.2;

    /// The wheel's angle in degrees, clockwise. At `k * SegmentAngle`, segment k is under the pointer.
    Prop<double> angle{*this, "angle", 0};
    /// True while the wheel turns.
    Prop<bool> isTouchon{*this, "isTouchon", false};
    /// True if the wheel is too fast for its segments to be readable.
    Prop<bool> isFast{*this, "isFast", false};

    /// Starts the wheel. It speeds up, and turns until `StopRotation` is called.
    void StartRotation();
    /// Lets the wheel slow down and stop on `color`.
    void StopRotation(ColorCodeEnum color);
    /// Stops the wheel immediately, at its current angle.
    void ResetWheel();
    /// Turns the wheel to `color` immediately, without an animation.
    void SetWheelAngle(ColorCodeEnum color);

    /// Returns the colour under the pointer.
    ColorCodeEnum color() const;

    Signal<> onRest;

private:
    void frame() override;
    void disabled() override { ResetWheel(); }
    void updateAngle();
    void playPegSound(double pegs);
    /// Returns a random segment of the given colour.
    int randomSegment(ColorCodeEnum color);

    bool isLanding = false, isSoundLooped = false;
    double speed = 0; ///< in degrees per second
    // For the slowdown: the start angle, the final angle, the initial speed and the start time.
    double startAngle = 0, endAngle = 0, startSpeed = 0, landingStart = 0;
};
