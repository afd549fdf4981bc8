#pragma once

#include "records/BetRoom.h"
#include "shared/session/ChosenMatch.h"

#include <optional>

/// Selects the bet rooms for a match by its variant and number of seats. A bet room defines the entry fee.
namespace BetRooms {

/// A bet room that is shown as a city. Its matches are against random opponents.
struct City {
    BetRoom bet;
    int cityIndex = 0; ///< index in `BetRoomItemList`
};
std::vector<City> cities(const ChosenMatch& match = chosenMatch());
/// Returns the city in which a bet is played, as an index in `BetRoomItemList`. Returns -1 if the bet has no
/// city.
int cityOf(int betId);
/// Returns the index of the city with the highest entry fee that the player can afford three times. Empty if
/// there is none.
std::optional<size_t> suggestedCity(const std::vector<City>& cities);

/// Returns the bet rooms for the older bet screen, which offers the same rooms for all variants. Each room
/// gets the picture of a city, in the order of `BetRoomItemList`.
std::vector<City> forOlderScreen();

/// Returns the bet rooms for matches between friends. Two friends who search for opponents as a team choose
/// from `cities` instead.
Bets forFriends(const ChosenMatch& match = chosenMatch());

} // namespace BetRooms
