#pragma once

#include "platform/Node.h"
#include "platform/Signal.h"
#include "records/HotWheel.h"
#include "shared/services/Clips.h"

namespace Clip {
inline constexpr SoundEffect BetsClosed{"bets-closed"};
inline constexpr SoundEffect Heartbeat{"heartbeat"}; ///< a second of the draw
} // namespace Clip

/// The wheel of the hot wheel's screen. What it comes to rest on is never its own choice: it is told a
/// colour, and lands on one of that colour's segments.
class HotWheel : public Node {
public:
    using Node::Node;

    /// Degrees from one segment to the next.
    static constexpr double Step = 360.0 / HotWheelSegments::Count;
    /// Seconds from the colour to the rest.
    static constexpr double LandTime = 3.2;

    /// Degrees clockwise. With k steps segment k lies under the pointer.
    Prop<double> angle{*this, "angle", 0};
    /// It turns, up to the rest.
    Prop<bool> isTouchon{*this, "isTouchon", false};
    /// Too fast to be read.
    Prop<bool> isFast{*this, "isFast", false};

    /// Turns faster and faster, and goes on until it is told to land.
    void StartRotation();
    /// Comes to rest on that colour.
    void StopRotation(ColorCodeEnum color);
    /// Stands still, wherever it is.
    void ResetWheel();
    /// Shows a colour at once.
    void SetWheelAngle(ColorCodeEnum color);

    /// What lies under the pointer.
    ColorCodeEnum color() const;

    Signal<> onRest;

private:
    void frame() override;
    void disabled() override { ResetWheel(); }
    void turn();
    void sing(double pegs);
    /// One of the colour's segments, by chance.
    int segmentOf(ColorCodeEnum color);

    bool isLanding = false, sings = false;
    double speed = 0; ///< degrees a second
    // The way to the rest
    double landedFrom = 0, landingAt = 0, landSpeed = 0, landSince = 0;
};
