#pragma once

#include "records/BetRoom.h"
#include "shared/session/ChosenMatch.h"

#include <optional>

/// The rooms of the bet table that are open to the seats and the variant of a match, unless another is named
/// of the running game's. They keep the table's order.
namespace BetRooms {

/// Those with a city of their own, for matches against anybody.
struct City {
    BetRoom bet;
    int design = 0; ///< in `BetRoomItemList`
};
std::vector<City> cities(const ChosenMatch& match = chosenMatch());
/// The city where a bet is played; -1 for none.
int cityOf(int betId);
/// The place of the dearest one whose fee is a third of the player's coins at most, so that one lost match
/// ruins nobody.
std::optional<size_t> suited(const std::vector<City>& cities);

/// Those of the plain list, which is the same for all matches. They have the cities' pictures in turn.
std::vector<City> listed();

/// Those for matches between friends. A pair that looks for two opponents meets them in the cities.
Bets forFriends(const ChosenMatch& match = chosenMatch());

} // namespace BetRooms
