#pragma once

#include "records/LeagueRecords.h"
#include "server/records/PlainRequest.h"

/// The weekly leagues. Players compete in groups for the most coins won in online matches.
///
/// Nothing runs at the end of a week. The group's result is computed when its first member asks for it. Each
/// player is moved to their new tier when they enter the next week.
namespace Leagues {

/// A week of the leagues. It begins and ends by UTC.
struct Week {
    int id = 0;
    int64_t start = 0, end = 0;
    int64_t nextStart =
        0; ///< start of the next week; until then, matches that began before `end` still count

    static Week of(const Change& change, int id);
    static Week now(const Change& change);
};

/// Returns the player's group in this week's leagues. Assigns a group if the player has none yet.
JoinResponse join(Change& change, const std::string& uid);
/// Adds the coins of a won match to the player's result in this week's leagues. `searchStart` is when the
/// player began to search for opponents. If that was during the week, the match still counts if it ends
/// shortly after the week.
void addWin(Change& change, const std::string& uid, int64_t coins, int64_t searchStart);
/// Returns the player's coins in the current week. All players can see them.
int64_t coinsOf(Change& change, const std::string& uid);

/// `list` returns the players of the caller's league group. `rank` returns the caller's rank in this group.
PlainHandler list, rank;

} // namespace Leagues
