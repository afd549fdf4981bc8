#include "records/BetRoom.h"

#include <algorithm>

const BetRoom* findBet(const Bets& bets, int id) {
    const auto found =
        std::find_if(bets.begin(), bets.end(), [&](const BetRoom& bet) { return bet.id == id; });
    return found == bets.end() ? nullptr : &*found;
}
