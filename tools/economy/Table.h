#pragma once

#include "economy/Month.h"
#include "server/numbers/ServerData.h"

#include <functional>
#include <string>

/// economy.md: what the numbers of the economy come to.
namespace EconomyTable {

/// Its first half: what everything brings and costs, which is always the same for the same data.
std::string worth(const ServerData& data);
/// Its second half: what so many players of each kind have in their first month, and play for.
std::string months(const ServerData& data, int players);

/// What is left to who bets on the hot wheel every day.
std::string bets(const ServerData& data, int players);

/// Its end: how such players do in the leagues.
std::string leagues(const ServerData& data, int players);
/// What the automatic player at that rank of a tier wins in a whole week.
int64_t coinsAtRank(const ServerData& data, int tier, int rank);

/// The numbers, for a player who has the server for himself.
ServerData read(const std::string& folder);
/// On all cores. They differ by their luck alone.
std::vector<Month> live(const ServerData& data, const Habits& habits, int players);
/// What the one at that place has when all are put in order: 0 is who has least, 1 who has most.
int64_t ranked(const std::vector<Month>& all, double place,
               const std::function<int64_t(const Month&)>& value);

/// All assets that are sold for coins, together.
int64_t soldForCoins(const ServerData& data);
/// Coins for a cent, by the average spin and full piggy banks; 0 for a product without any.
double coinsACent(const ServerData& data, const std::string& product);

} // namespace EconomyTable
