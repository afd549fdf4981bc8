#pragma once

#include "matchui/chooser/Carousel.h"
#include "platform/List.h"
#include "records/BetRoom.h"
#include "shared/session/ChosenMatch.h"

/// One bet for matches with friends: what it costs, and what a winner gets.
class BetCard : public Row {
public:
    explicit BetCard(const BetRoom& bet);

    const BetRoom bet;
    Text text{*this, "text"}, prize{*this, "prize"};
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
