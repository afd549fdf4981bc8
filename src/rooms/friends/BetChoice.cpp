/*
 * Makes one card for each bet that friends can play for, and looks up the bet of the selected card
 * whenever it is asked.
 */
#include "rooms/friends/BetChoice.h"

#include "platform/App.h"
#include "shared/BetRooms.h"
#include "shared/Formatter.h"

BetCard::BetCard(const BetRoom& bet, const char* term, const char* parameter) : bet(bet) {
    text.term(term, {{parameter, Formatter::AbbreviateNumberInit(bet.a)}});
    prize.term("Prize_pool_X", {{"X", Formatter::AbbreviateNumberInit(bet.prize())}});
}

BetChoice::BetChoice(Node& parent, const char* term, const char* parameter) : Group(parent, "bets") {
    for (auto& bet : BetRooms::forFriends()) cards.add(bet, term, parameter);
    cardScrollRect.SetupCardScroll(int(cards.size()));
}

const BetRoom* BetChoice::chosen() const {
    // An index below 0 counts as 0; with no cards even that is out of range and gives null.
    size_t place = size_t(std::max(0, cardScrollRect.selectedCardIndex.get()));
    return place < cards.size() ? &cards[place].bet : nullptr;
}
