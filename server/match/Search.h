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
void begin(Change& change, const MatchKind& kind, std::vector<Match::Player> group);
/// Ends the player's search. If a friend searched together with the player, the friend is notified that there
/// is no match. If `device` is given, a search on another device continues.
void leave(Change& change, const std::string& uid, const std::string& device = {});
/// Returns whether the player is searching for a match.
bool isSearching(Change& change, const std::string& uid);
/// Returns whether the caller's device is searching for a match of this kind, and the search lasts at least
/// `minSecondsLeft` seconds more.
bool isRunning(Change& change, const Caller& caller, const MatchKind& kind, int minSecondsLeft);
/// Handles a match that some players have spoilt by not joining, or by leaving early. The other players
/// aren't matched with them for a while. If the match hadn't begun, the server starts a new search for the
/// other players.
void onMatchSpoilt(const Match& match, const std::function<bool(int player)>& isSpoiler);
void onMatchStarted(const Match& match);
/// Ends the player's search if its device goes offline or returns to the home screen. The player's other
/// devices don't end it. When players come back, they are notified if their search with a friend has ended
/// meanwhile.
void followPresence(Change& change, const Caller& caller);

/// Remembers that the player wants a rematch. For a few seconds, their next search accepts only the other
/// players of `match`.
void requestRematch(Change& change, const std::string& uid, const Path& match);
/// Called at the deadline of a list of waiting players. Starts matches that have become possible, for example
/// because a player is no longer reserved for a rematch.
void handleDeadline(Change& change, const Path& record);

// --- For automatic players, which the server's operator adds if no people are available

/// A kind of match for which people are waiting.
struct IncompleteMatch {
    MatchKind kind;
    double waitedSeconds = 0; ///< since the first player's search began
    int missingPlayers = 0;   ///< number of automatic players needed to fill the match
};
std::vector<IncompleteMatch> incompleteMatches(Change& change);

} // namespace Search
