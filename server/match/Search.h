#pragma once

#include "server/match/Match.h"

#include <functional>

/// Players who look for others to play with.
///
/// Whoever can be matched is so at once, those first who have waited longest. So few wait at any moment, and
/// one record holds them all, or those of a server.
namespace Search {

/// Looks for others for a player, or for two friends who will sit at one side; only for this from now on.
/// Begins the match as soon as there are enough.
void begin(Change& change, const MatchKind& kind, std::vector<Match::Player> together);
/// Ends his search. A friend who has waited with him is told that there is no match.
void leave(Change& change, const std::string& uid);
/// Whether he looks for others.
bool includes(Change& change, const std::string& uid);
/// Some players have spoilt a match: they haven't come, or have left before it was one. The others meet
/// others than those from their homes first. If it didn't begin, they are back in their places in the queue.
void wasSpoilt(const Match& match, const std::function<bool(int player)>& isSpoiler);
void hasBegun(const Match& match);
/// Whoever is no longer in a match, or on his way to one, isn't looked for. Who comes back hears it if the
/// search that he was to join with a friend is over.
void followPresence(Change& change, const Caller& caller);

/// He would like to play on with those of that match. When he looks for another like it, they have a moment
/// to join him before anybody else does.
void wishRematch(Change& change, const std::string& uid, const Path& match);
/// The moment is over for somebody, or his server has found nobody for him.
void meetDeadline(Change& change, const Path& record);

// --- For automatic players, whom the owner of the server sends where nobody else is there

/// People who wait, by what they want to play.
struct Lonely {
    MatchKind kind;
    double seconds = 0; ///< since the first of them began
    int missing = 0;    ///< players, if no automatic ones came
};
std::vector<Lonely> lonely(Change& change);

} // namespace Search
