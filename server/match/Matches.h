#pragma once

#include "server/match/Match.h"
#include "server/records/WriteRequest.h"

/// Runs online matches, from the moment when the players are found. The server waits until all players have
/// joined, takes their fees, simulates each shot itself, and pays the prize once. It deletes the match ten
/// minutes after the end.
///
/// Each step has a deadline, so a player who doesn't respond can't block a match.
namespace Matches {

/// Creates a match and notifies its players. `players` is in the order of their seats.
void create(Change& change, const MatchKind& kind, std::vector<Match::Player> players);
/// Notifies a player that the match they wait for won't take place. Their client then returns to the home
/// screen.
void notifyNoMatch(Change& change, const std::string& uid);
/// True if a match of this kind is waiting for the player, and the player hasn't joined it yet.
bool isWaitingFor(Change& change, const std::string& uid, const MatchKind& kind);
/// Withdraws the player from a match that hasn't begun. Throws a `Refusal` if it is running, because the
/// player may be playing it on another device.
void abandon(Change& change, const std::string& uid);
void handleDeadline(Change& change, const Path& record);
/// Deletes a match that can't be continued, for example because its record is unreadable. Its players can
/// search again.
void remove(Change& change, const Path& record);
/// Moves the times of a running match by `pause` milliseconds, after the server was paused for that long. If
/// the server was closed during a shot, the shot ends at once.
void shiftTimes(Change& change, const Path& record, int64_t pause, bool wasClosed);

// --- Handlers for values that clients write. They process a value instead of storing it

/// Handles a player's answer to a new match: the player joins or declines.
void join(const WriteRequest& request);
/// Handles a value that a client writes to its player's match status. Null or the current match's id
/// withdraws the player from the match. Any other id is ignored.
void dismiss(const WriteRequest& request);
/// Takes the caller out of their match. The written value must be 1.
void leave(const WriteRequest& request);
/// Handles an aim or a shot that a client with protocol 1 has sent.
void aim(const WriteRequest& request);
/// Protocol 1: handles the report that a shot is over, or that the shooter's time is up.
void command(const WriteRequest& request);
// Protocol 0 has separate messages for the aim, the shot, and the end of the shot. `olderBoard` also handles
// skipped turns.
void olderAim(const WriteRequest& request);
void olderShot(const WriteRequest& request);
void olderBoard(const WriteRequest& request);

// --- Steps of a running match

/// Starts the turn of `player`, or of the next player if that player has left.
void openTurn(Match& match, TokensFinalPosition board, int player);
/// Continues the match when a deadline has passed: finishes the shot, or skips the turn if there was no shot.
void endTurn(Match& match);
/// Takes a player out of a running match. The match ends if the player's side has no players left, or if only
/// automatic players remain.
void removePlayer(Match& match, int player);
/// Ends the match and pays its players. `winner` can be any player of the winning side.
void finish(Match& match, TokensFinalPosition board, int winner);

/// Returns the path of the record that announces a match to a player, a `PlayerStatus`.
Path statusOf(const std::string& uid);
/// Keys of `PlayerStatus::matchState` and `PlayerStatus::result` in that record.
inline constexpr const char *MatchStateKey = "gst", *ResultKey = "gr";
/// Returns whether the player's status record still announces this match.
bool isAnnouncedTo(const Match& match, const std::string& uid);

} // namespace Matches
