#pragma once

#include "server/match/Match.h"

#include <functional>

/// Finds opponents for players who want an online match.
///
/// Players are matched as soon as possible, and those who have waited longest come first. So only few players
/// wait at a time, and a single record can list them all. With several servers, each has such a record.
namespace Search {

/// Starts a search for one player, or for two friends who play as partners. Earlier searches of these players
/// end. The match starts as soon as there are enough players.
void begin(Change& change, const MatchKind& kind, std::vector<Match::Player> together);
/// Ends the player's search. If a friend searched together with the player, the friend is notified that there
/// is no match.
void leave(Change& change, const std::string& uid);
/// Returns whether the player is searching for a match.
bool includes(Change& change, const std::string& uid);
/// Handles a match that some players have spoilt, because they didn't come or left too early. In their next
/// searches, the remaining players first get opponents from other addresses. If the match hadn't begun, they
/// return to their old positions in the queue.
void wasSpoilt(const Match& match, const std::function<bool(int player)>& isSpoiler);
void hasBegun(const Match& match);
/// Ends the player's search if their presence says that they are no longer waiting for a match. If they come
/// back after a search with a friend has ended, they are notified that there is no match.
void followPresence(Change& change, const Caller& caller);

/// Remembers that the player wants a rematch. When they search for the same kind of match again, the other
/// players of `match` can join first, for a few seconds.
void wishRematch(Change& change, const std::string& uid, const Path& match);
/// Runs at the deadline of a list of searching players. Those who were reserved for a rematch can now play
/// with all others. With several servers, players without a match move to the list of all servers.
void meetDeadline(Change& change, const Path& record);

// --- For automatic players, which the server's operator adds if no people are available

/// People who wait for the same kind of match.
struct Lonely {
    MatchKind kind;
    double seconds = 0; ///< since the first player's search began
    int missing = 0;    ///< number of automatic players needed to fill the match
};
std::vector<Lonely> lonely(Change& change);

} // namespace Search
