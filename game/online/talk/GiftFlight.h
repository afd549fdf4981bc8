#pragma once

#include "online/talk/Gifts.h"
#include "platform/Screen.h"

/// Animates a gift that flies from one player's panel to another's.
class GiftFlight : public Screen {
public:
    /// Seconds of the three phases: the gift rises so that all see it, flies, and plays its animation.
    static constexpr double RiseSeconds = 0.9, FlightSeconds = 1.25, PlaySeconds = 3.5;

    /// `from` and `to` are the names of the two players' panels.
    GiftFlight(const Gift& gift, const char* from, const char* to);

    /// Emitted when the animation has ended. Only the picture on the receiver's panel remains.
    Event<> onEnd;

    Prop<std::string> look{*this, "look"}, from{*this, "from"}, to{*this, "to"};
    Prop<double> rise{*this, "rise", RiseSeconds}, flight{*this, "flight", FlightSeconds},
        play{*this, "play", PlaySeconds};
};
