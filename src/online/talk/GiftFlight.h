#pragma once

#include "online/talk/Gifts.h"
#include "platform/Screen.h"

class PlayerUI;

/// A gift on its way from one player's panel to another's. There it plays its part, and rests on the panel
/// until the next one comes.
class GiftFlight : public Screen {
public:
    /// It shows itself to all, flies, and plays.
    static constexpr double RiseSeconds = 0.9, FlightSeconds = 1.25, PlaySeconds = 3.5;

    GiftFlight(const Gift& gift, const PlayerUI& from, PlayerUI& to);

    Prop<std::string> look{*this, "look"};
    /// The names of both panels.
    Prop<std::string> from{*this, "from"}, to{*this, "to"};
    Prop<double> rise{*this, "rise", RiseSeconds}, flight{*this, "flight", FlightSeconds},
        play{*this, "play", PlaySeconds};
};
