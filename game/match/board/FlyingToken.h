#pragma once

#include "platform/List.h"

/// A small copy of a pocketed token. It flies from the pocket to the panel of the player who gets the token.
class FlyingToken : public Row {
public:
    static constexpr double Seconds = 1;

    FlyingToken(std::string look, int pocket, int panel, double delay) {
        this->look = std::move(look);
        this->pocket = pocket;
        this->panel = panel;
        this->delay = delay;
    }

    Prop<std::string> look{*this, "look"};
    /// Index of the pocket where the flight starts, 0 to 3.
    Prop<int> pocket{*this, "pocket", 0};
    /// The panel where the flight ends: 1 for the player at this device, 2 for the opponent.
    Prop<int> panel{*this, "panel", 1};
    Prop<double> delay{*this, "delay", 0}, seconds{*this, "seconds", Seconds};
};
