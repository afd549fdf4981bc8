#pragma once

#include "platform/List.h"

/// A small copy of a token on its way from a pocket to the panel of whoever it was credited to.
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
    /// 0 is PT1.
    Prop<int> pocket{*this, "pocket", 0};
    /// 1 is the panel of the player at the device, 2 the other.
    Prop<int> panel{*this, "panel", 1};
    Prop<double> delay{*this, "delay", 0}, seconds{*this, "seconds", Seconds};
};
