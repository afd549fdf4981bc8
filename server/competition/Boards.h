#pragma once

#include "server/records/PlainRequest.h"

/// Leaderboards of all players by the coins they have won: today, this week, this month, and in total.
/// Periods begin by UTC.
///
/// The first hundred players are in a list. For all others, `Buckets` only counts how many players have won
/// how much. So a rank or a match needs only a few records, however many players there are. Below the list,
/// players share a rank if their coins differ by less than 0.03 %.
namespace Boards {

enum Board { Day, Week, Month, Ever };

void win(Change& change, const std::string& uid, int64_t coins);
/// Adds the collected wins of one server to the leaderboards. With shared records, each server does this only
/// every two seconds. Otherwise, all servers would write to the same records all the time.
void showWins(Change& change, const Path& waiting);
/// Returns the player's rank, starting from 1, or -1 if the player has won nothing.
int64_t rankOf(Change& change, const std::string& uid, Board board);

/// Answer requests for the leaderboards of all players and of the caller's friends. `keepFriends` stores the
/// list of these friends.
PlainAnswerer ofAll, ofFriends, keepFriends;

} // namespace Boards
