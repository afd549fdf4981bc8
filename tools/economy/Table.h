#pragma once

#include "economy/Month.h"
#include "server/numbers/ServerData.h"

#include <functional>
#include <string>

/// Creates the text of `economy.md`, which shows what the numbers of the economy mean for players.
namespace EconomyTable {

/// Returns the first part: what everything pays and costs. The same data always gives the same text.
std::string worth(const ServerData& data);
/// Returns the second part: what players have in their first month, and in which cities they can play.
/// Simulates `players` players of each kind.
std::string months(const ServerData& data, int players);

/// Returns the third part: the coins of players who bet on the hot wheel every day.
std::string bets(const ServerData& data, int players);

/// Returns the last part: the results of players in the leagues.
std::string leagues(const ServerData& data, int players);
/// Returns how many coins the automatic player with this rank wins in a whole week, in a group of this league
/// tier.
int64_t coinsAtRank(const ServerData& data, int tier, int rank);

/// Reads the server's configuration. Adds automatic players to the leagues, because there are only two
/// players on the simulated server.
ServerData read(const std::string& folder);
/// Simulates this many players with the same habits, on all cores. They differ only in their luck.
std::vector<Month> simulate(const ServerData& data, const Habits& habits, int players);
/// Returns a quantile of `value` over all months. For example, `share` is 0.5 for the median.
int64_t quantile(const std::vector<Month>& all, double share,
                 const std::function<int64_t(const Month&)>& value);

/// Returns the total price of all assets that are sold for coins.
int64_t totalAssetPrice(const ServerData& data);
/// Returns how many coins a product gives for each cent of its price. Spins of a wheel count as their average
/// prize, and piggy banks as full.
double coinsPerCent(const ServerData& data, const std::string& product);

} // namespace EconomyTable
