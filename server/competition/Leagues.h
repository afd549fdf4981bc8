#pragma once

#include "records/LeagueRecords.h"
#include "server/records/PlainRequest.h"

/// The weekly leagues: each player races for the coins that he wins in the cities' matches.
///
/// Nothing happens at a week's end. The first of a group who asks afterwards has its result made, and each
/// takes his own from it when he enters the next week.
namespace Leagues {

/// By the clock of UTC.
struct Week {
    int id = 0;
    int64_t start = 0, end = 0;
    int64_t next = 0; ///< when the next one starts; until then matches that began before the end still count

    static Week of(const Change& change, int id);
    static Week now(const Change& change);
};

/// The player's place in this week's leagues, which he gets now if he has none.
JoinResponse enter(Change& change, const std::string& uid);
/// He has won a match, which he has looked for since then.
void win(Change& change, const std::string& uid, int64_t coins, int64_t since);
/// Coins of his present week, as everybody may know them.
int64_t coinsOf(Change& change, const std::string& uid);

/// A group's list, for who is in it, and his rank there.
PlainAnswerer list, rank;

} // namespace Leagues
