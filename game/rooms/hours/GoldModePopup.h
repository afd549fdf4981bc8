#pragma once

#include "rooms/hours/GoldRoom.h"

/// Invites the player to the gold room while it is open, or tells him how far he is from a seat.
class GoldModePopup : public PopupAnimation {
public:
    explicit GoldModePopup(GoldRoom room);

    Text title{*this, "title", "goldRoom"}, message{*this, "message"};
    Text goldBetText{*this, "goldBetText"}, goldWinText{*this, "goldWinText"};
    Text timerText{*this, "timerText"}, LiveImage{*this, "LiveImage", "LIVE"};
    /// What he has of the coins for a seat, 0 to 1; and both in figures.
    Prop<double> saved{*this, "saved"};
    Text lockText{*this, "lockText"};
    /// Into the match; or away, where he can't pay for it.
    Button PlayBtn{*this, "PlayBtn"}, closeBtn{*this, "closeBtn"};
    Text PlayText{*this, "PlayText"};

private:
    void frame() override;

    const GoldRoom room;
    SecondHand secondHand;
};
