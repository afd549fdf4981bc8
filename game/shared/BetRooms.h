#pragma once

#include "records/BetRoom.h"
#include "shared/session/ChosenMatch.h"

#include <optional>

/// Selects the bet rooms that are open for a match. This depends on the variant and on the number of seats.
/// The rooms keep the order of the bet table. By default, `match` is the current match.
namespace BetRooms {

/// A bet room that is shown as a city. Its matches are against random opponents.
struct City {
    BetRoom bet;
    int design = 0; ///< index in `BetRoomItemList`
};
std::vector<City> cities(const ChosenMatch& match = chosenMatch());
/// Returns the index of the city where a bet is played, or -1 if it has no city.
int cityOf(int betId);
/// Returns the index of the most expensive city whose fee is at most a third of the player's coins. The limit
/// protects players from losing everything in one match.
std::optional<size_t> suited(const std::vector<City>& cities);

/// Returns the bet rooms of the plain list, which is the same for all matches. The rooms use the pictures of
/// the cities in turn.
std::vector<City> listed();

/// Returns the bets for matches between friends. A pair of friends that searches for two opponents uses the
/// cities instead.
Bets forFriends(const ChosenMatch& match = chosenMatch());

} // namespace BetRooms
