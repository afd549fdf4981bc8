#include "rooms/friends/BetChoice.h"

#include "platform/App.h"
#include "records/Room.h"
#include "shared/BetRooms.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"

BetCard::BetCard(const BetRoom& bet) : bet(bet) {
    text.term("Room_with_X_bet_BetEntry_Prefab", {{"X_Bet", Formatter::AbbreviateNumberInit(bet.a)}});
    prize.term("Prize_pool_X", {{"X", Formatter::AbbreviateNumberInit(bet.prize())}});
}

BetChoice::BetChoice(Node& popup, const ChosenMatch& match) : Group(popup, "bets") {
    for (auto& bet : BetRooms::forFriends(match)) cards.add(bet);
    cardScrollRect.SetupCardScroll(int(cards.size()));
    // Who plays for them lies at the same card as all who look there.
    if (match.PrivateRoomType == Room::Pair)
        cardScrollRect.DirectSelectCard(int(BetRooms::suited(BetRooms::cities(match)).value_or(0)));
}

const BetRoom* BetChoice::chosen() const {
    size_t place = size_t(std::max(0, cardScrollRect.selectedCardIndex.get()));
    return place < cards.size() ? &cards[place].bet : nullptr;
}

ChosenMatch BetChoice::inNewRoom(ChosenMatch match) const {
    match.Selected_BetID = chosen()->i;
    match.RoomId = CommonUtill::generateRoomId();
    return match;
}
