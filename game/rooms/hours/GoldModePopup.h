#pragma once

#include "rooms/hours/GoldRoom.h"

/// Invites the player to the gold room while it is open, or shows how many coins they still need.
class GoldModePopup : public PopupAnimation {
public:
    explicit GoldModePopup(GoldRoom room);

    Text title{*this, "title", "goldRoom"}, message{*this, "message"};
    Text goldBetText{*this, "goldBetText"}, goldWinText{*this, "goldWinText"};
    Text timerText{*this, "timerText"}, LiveImage{*this, "LiveImage", "LIVE"};
    /// The player's coins divided by the entry fee.
    Prop<double> saved{*this, "saved"};
    Text lockText{*this, "lockText"};
    /// Starts the match. If the player can't pay the fee, only closes the popup.
    Button PlayBtn{*this, "PlayBtn"}, closeBtn{*this, "closeBtn"};
    Text PlayText{*this, "PlayText"};

private:
    void frame() override;

    const GoldRoom room;
    SecondHand secondHand;
};
