#pragma once

#include "matchui/chooser/Carousel.h"
#include "platform/List.h"
#include "records/BetRoom.h"

/// One bet for matches with friends: what it costs, and what a winner gets.
class BetCard : public Row {
public:
    explicit BetCard(const BetRoom& bet);

    const BetRoom bet;
    Text text{*this, "text"}, prize{*this, "prize"};
};

/// The bets that are open for the variant and the size that are chosen, as a row of cards.
class BetChoice : public Group {
public:
    explicit BetChoice(Node& popup);

    List<BetCard> cards{*this, "cards"};
    CardScrollRect cardScrollRect{*this, "cardScrollRect"};

    /// Null where there are none.
    const BetRoom* chosen() const;
};
