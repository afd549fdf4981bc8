#pragma once

#include "server/match/Match.h"

#include <functional>

/// Finds opponents for players who want an online match. Players who have waited longest come first.
///
/// A match starts as soon as there are enough players. So only few players wait at a time, and a server can
/// list them in one record.
namespace Search {

/// Starts a search for one player, or for two friends who play as partners. Earlier searches of these players
/// end. The match starts as soon as there are enough players.
void begin(Change& change, const MatchKind& kind, std::vector<Match::Player> together);
/// Ends the player's search. If a friend searched together with the player, the friend is notified that there
/// is no match.
void leave(Change& change, const std::string& uid);
/// Returns whether the player is searching for a match.
bool includes(Change& change, const std::string& uid);
/// Handles a match that some players have spoilt by not joining, or by leaving early. The other players avoid
/// the addresses of these players for a while. If the match hadn't begun, the server also continues the
/// search for the other players.
void wasSpoilt(const Match& match, const std::function<bool(int player)>& isSpoiler);
void hasBegun(const Match& match);
/// Handles a change of the player's presence. If the player goes offline or returns to the home screen, their
/// search ends. If they come back after a search with a friend has ended, they are notified that there is no
/// match.
void followPresence(Change& change, const Caller& caller);

/// Remembers that the player wants a rematch. When they search for the same kind of match again, the other
/// players of `match` can join first, for a few seconds.
void wishRematch(Change& change, const std::string& uid, const Path& match);
/// Searches again at the deadline of a list of waiting players. For example, a player who was reserved for a
/// rematch can now play with anybody.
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
