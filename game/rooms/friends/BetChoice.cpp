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
    if (match.PrivateRoomType == Room::Pair)
        for (auto& [bet, city] : BetRooms::cities(match)) cards.add(bet, city);
    else
        for (auto& bet : BetRooms::forFriends(match)) cards.add(bet);
    cardScrollRect.hasEnds = true;
    cardScrollRect.SetupCardScroll(int(cards.size()));
}

const BetRoom* BetChoice::chosen() const {
    size_t place = size_t(std::max(0, cardScrollRect.selectedCardIndex.get()));
    return place < cards.size() ? &cards[place].bet : nullptr;
}

ChosenMatch BetChoice::inNewRoom(ChosenMatch match) const {
    match.Selected_BetID = chosen()->id;
    match.RoomId = CommonUtill::generateRoomId();
    return match;
}
