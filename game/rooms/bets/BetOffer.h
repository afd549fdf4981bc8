#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "shared/BetRooms.h"
#include "shared/CityProp.h"

/// A row that offers a bet: its fee, its prize, and the button that starts the search for a match.
class BetOffer : public Row {
public:
    explicit BetOffer(const BetRooms::City& room);

    const BetRoom bet;
    /// The city whose picture the row shows.
    CityProp city{*this, "city"};
    Text winAmount{*this, "winAmount"}, fee{*this, "fee"};
    /// How many tokens of each colour the match is played with.
    Text tokens{*this, "tokens"};
    /// How many coins the player lacks to pay the fee. Hidden if they have enough.
    Text missing{*this, "missing"};
    Button betBtn{*this, "betBtn"};

    /// Updates `missing` from the player's coins.
    void checkBetLock();
};
