#pragma once

#include "server/match/Match.h"
#include "server/records/Written.h"

/// Online matches, from the moment that their players have been found to their end. A match waits until all
/// have joined, takes their fees, plays each shot itself, pays once, and is forgotten ten minutes later.
///
/// Nobody's silence stops it: whatever it waits for has a deadline.
namespace Matches {

/// Waits for these players, the first of them at "i", and tells them.
void open(Change& change, const MatchKind& kind, std::vector<Match::Player> players);
/// Tells a player who waits for a match that there is none. His game takes him home.
void tellOfNone(Change& change, const std::string& uid);
/// A match of that kind waits for him, and he hasn't joined it yet.
bool isExpected(Change& change, const std::string& uid, const MatchKind& kind);
/// Whatever match a player was told of, he is done with it, and nobody waits for him. Refuses where it runs:
/// only `leave` is a way out of that, or another of his devices would end it.
void abandon(Change& change, const std::string& uid);
void meetDeadline(Change& change, const Path& record);
/// The server has stood still for so long: nobody's turn has run on. Where it was closed, a shot that rolled
/// is over.
void standStill(Change& change, const Path& record, int64_t pause, bool wasClosed);

// --- What games write. Each takes the value in place of its being written

/// The map of who has joined: the caller joins or, under "l", stays away.
void join(const Written& asked);
/// Nothing, in place of what the player was told of his match: he abandons it. Or its id, if he means that
/// one alone: another of his devices may have begun the next.
void dismiss(const Written& asked);
/// 1 for a player who leaves.
void leave(const Written& asked);
/// Aim and shot of protocol 1.
void aim(const Written& asked);
/// A board or a skip of protocol 1.
void command(const Written& asked);
// Protocol 0: an aim; the word that it was fired; a board or a skip.
void olderAim(const Written& asked);
void olderShot(const Written& asked);
void olderBoard(const Written& asked);

// --- Steps of a running match

/// The turn of that player, or of the next one who is still there.
void openTurn(Match& match, TokensFinalPosition board, int player);
/// The time for the shot, or for the board after it, is up.
void moveOn(Match& match);
/// The others play on, unless nobody is left of that side.
void takeOut(Match& match, int player);
/// `winner` is any player of the side that has won.
void finish(Match& match, TokensFinalPosition board, int winner);

/// Where a player is told of his match; whether it still is this one.
Path statusOf(const std::string& uid);
bool isToldOf(const Match& match, const std::string& uid);

} // namespace Matches
