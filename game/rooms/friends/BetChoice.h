#pragma once

#include "matchui/chooser/Carousel.h"
#include "platform/List.h"
#include "shared/BetRooms.h"
#include "shared/CityProp.h"

/// A card that shows a bet for a match with friends: the entry fee and the winner's prize.
class BetCard : public Row {
public:
    explicit BetCard(const BetRoom& bet, int city = -1);

    const BetRoom bet;
    Text text{*this, "text"}, prize{*this, "prize"};
    CityProp city;
};

/// Lets the player choose the bet for a match with friends. Shows a card for each bet.
class BetChoice : public Group {
public:
    BetChoice(Node& popup, const ChosenMatch& match);

    List<BetCard> cards{*this, "cards"};
    CardScrollRect cardScrollRect{*this, "cardScrollRect"};

    /// Returns the selected bet, or null if there are no bets.
    const BetRoom* selectedBet() const;
    /// Returns a copy of `match` with the selected bet and a new random room number.
    ChosenMatch withNewRoom(ChosenMatch match) const;
};
