#pragma once

#include "server/match/Match.h"

/// Players who look for others to play with.
///
/// Whoever can be matched is so at once, those first who have waited longest. So few wait at any moment, and
/// one record holds them all.
namespace Search {

/// Looks for others for the caller; only for this from now on. Begins the match as soon as there are enough.
void begin(Change& change, const MatchKind& kind, Match::Player player);
/// Whoever is no longer in a match, or on his way to one, isn't looked for.
void followPresence(Change& change, const Caller& caller);

// --- Automatic players, whom the owner of the server sends where nobody else is there

/// They fill up what people leave open, pay and earn like them, and never play among themselves.
void makeAutomatic(Change& change, const std::string& uid);
bool isAutomatic(Change& change, const std::string& uid);

/// People who wait, by what they want to play.
struct Lonely {
    MatchKind kind;
    double seconds = 0; ///< since the first of them began
    int missing = 0;    ///< players
};
std::vector<Lonely> lonely(Change& change);

} // namespace Search
