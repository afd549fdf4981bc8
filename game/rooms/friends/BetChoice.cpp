#include "rooms/friends/BetChoice.h"

#include "platform/App.h"
#include "records/Room.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"

BetCard::BetCard(const BetRoom& bet, int city) : bet(bet), city(*this, "city", city) {
    text.term("Room_with_X_bet_BetEntry_Prefab", {{"X_Bet", Formatter::AbbreviateNumberInit(bet.fee)}});
    prize.term("Prize_pool_X", {{"X", Formatter::AbbreviateNumberInit(bet.prize())}});
}

BetChoice::BetChoice(Node& popup, const ChosenMatch& match) : Group(popup, "bets") {
    // Two friends who play as a pair search for opponents. Only the public bets allow a search. Each public
    // bet is named after a city.
    if (match.PrivateRoomType == Room::Pair)
        for (auto& [bet, city] : BetRooms::cities(match)) cards.add(bet, city);
    else
        for (auto& bet : BetRooms::forFriends(match)) cards.add(bet);
    cardScrollRect.hasEnds = true; // the arrows stop at the first and the last card
    cardScrollRect.SetupCardScroll(int(cards.size()));
}

const BetRoom* BetChoice::selectedBet() const {
    size_t index = size_t(std::max(0, cardScrollRect.selectedCardIndex.get()));
    return index < cards.size() ? &cards[index].bet : nullptr;
}

ChosenMatch BetChoice::withNewRoom(ChosenMatch match) const {
    // `selectedBet` isn't null here: without a bet, the buttons that create a room are disabled.
    match.Selected_BetID = selectedBet()->id;
    match.RoomId = CommonUtill::generateRoomId();
    return match;
}
