#pragma once

#include "match/striker/StrikerQualities.h"
#include "shell/popups/PopupAnimation.h"

/// The strikers that the player owns, and how each of them plays. A tap chooses one, and he is back on his
/// way to the match.
class StrikerPopup : public PopupAnimation {
public:
    StrikerPopup();

    /// The striker that he has chosen; the usual one when he never has.
    static int chosen();

    /// One to choose.
    struct Owned : Row {
        explicit Owned(int id);
        const int id;
        Prop<std::string> look{*this, "look"};
        Prop<bool> inUse{*this, "inUse"};
        StrikerQualities qualities{*this};
        Button card{*this, "card"};
    };

    Text title{*this, "title", "asset_strikers"};
    List<Owned> strikers{*this, "strikers"};
    /// The chosen one.
    Text strikerName{*this, "strikerName"};
    Prop<std::string> look{*this, "look"};
    StrikerQualities qualities{*this};
    /// Where others come from, for who has only the usual one.
    Text more{*this, "more", "more_strikers"};
    Button closeBtn{*this, "closeBtn"};

private:
    void choose(int id);
    void show();
};
