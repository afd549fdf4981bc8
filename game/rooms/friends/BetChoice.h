#pragma once

#include "matchui/chooser/Carousel.h"
#include "platform/List.h"
#include "shared/BetRooms.h"
#include "shared/CityProp.h"

/// One bet for matches with friends: what it costs, what a winner gets, and for a pair the city.
class BetCard : public Row {
public:
    explicit BetCard(const BetRoom& bet, int city = -1);

    const BetRoom bet;
    Text text{*this, "text"}, prize{*this, "prize"};
    CityProp city;
};

/// The bets that are open for the variant and the size of a match, as a row of cards.
class BetChoice : public Group {
public:
    BetChoice(Node& popup, const ChosenMatch& match);

    List<BetCard> cards{*this, "cards"};
    CardScrollRect cardScrollRect{*this, "cardScrollRect"};

    /// Null where there are none.
    const BetRoom* chosen() const;
    /// The match for the chosen bet, in a room with a number of its own.
    ChosenMatch inNewRoom(ChosenMatch match) const;
};
