#pragma once

#include "platform/List.h"
#include "records/BetRoom.h"
#include "shell/popups/PopupAnimation.h"

/// The strikers that the player owns, what the chosen one is good at, and the way to the table with it.
class StrikerPopup : public PopupAnimation {
public:
    /// `bet` is what is played for there.
    explicit StrikerPopup(const BetRoom& bet);

    /// The striker that he has chosen; the usual one when he never has.
    static int chosen();

    /// One to choose.
    struct Owned : Row {
        explicit Owned(int id);
        const int id;
        Prop<std::string> look{*this, "look"};
        Prop<bool> inUse{*this, "inUse"};
        Button card{*this, "card"};
    };
    /// Something in which strikers differ. The least of the catalogue has 0 of it, the most 1.
    struct Quality : Row {
        explicit Quality(const char* term) : what(*this, "what", term) {}
        Text what;
        Prop<std::string> sign{*this, "sign"};
        Prop<double> amount{*this, "amount"};
    };

    Text title{*this, "title", "asset_strikers"};
    List<Owned> strikers{*this, "strikers"};
    /// The chosen one.
    Text strikerName{*this, "strikerName"};
    Prop<std::string> look{*this, "look"};
    List<Quality> qualities{*this, "qualities"};
    /// Where others come from, for who has only the usual one.
    Text more{*this, "more", "more_strikers"};
    Button playBtn{*this, "playBtn"}, closeBtn{*this, "closeBtn"};
    Text fee{*this, "fee"};

private:
    void show();
};
