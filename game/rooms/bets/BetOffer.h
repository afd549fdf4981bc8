#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "shared/BetRooms.h"
#include "shared/CityProp.h"

/// A bet that can be taken: what it costs, what it brings, and the way to the table.
class BetOffer : public Row {
public:
    explicit BetOffer(const BetRooms::City& room);

    const BetRoom bet;
    /// Whose picture it has.
    CityProp city{*this, "city"};
    Text winAmount{*this, "winAmount"}, fee{*this, "fee"};
    /// Of each colour.
    Text tokens{*this, "tokens"};
    /// How much the player is short of the fee; hidden while he has it.
    Text missing{*this, "missing"};
    Button betBtn{*this, "betBtn"};

    /// Follows the player's coins.
    void checkBetLock();
};
