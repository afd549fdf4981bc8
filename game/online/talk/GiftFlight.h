#pragma once

#include "online/talk/Gifts.h"
#include "platform/Screen.h"

/// A gift on its way from one player's panel to another's, where it plays its part.
class GiftFlight : public Screen {
public:
    /// It shows itself to all, flies, and plays.
    static constexpr double RiseSeconds = 0.9, FlightSeconds = 1.25, PlaySeconds = 3.5;

    /// `from` and `to`: the names of both panels.
    GiftFlight(const Gift& gift, const char* from, const char* to);

    /// It has played. Nothing of it is left but what rests on the panel.
    Event<> onRest;

    Prop<std::string> look{*this, "look"}, from{*this, "from"}, to{*this, "to"};
    Prop<double> rise{*this, "rise", RiseSeconds}, flight{*this, "flight", FlightSeconds},
        play{*this, "play", PlaySeconds};
};
