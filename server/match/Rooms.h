#pragma once

#include "server/records/WriteRequest.h"

/// Private rooms, where friends gather until the room's creator starts their match. The records are
/// "lobby/R/<id>", "lobby/T/<id>" and "lobby/TP/<id>".
///
/// A player can be in only one room. Fees are paid when the match starts, not in the room. A room is deleted
/// after a day without changes.
namespace Rooms {

/// Handles a room record that a client writes. The change can create the room, join or leave it, start its
/// match, or open it again after a match.
void take(const WriteRequest& request);
/// Notes that a member of the room has invited a friend. The friend is expected for a minute.
void call(Change& change, const Caller& member, const Path& place, const std::string& friendsUid);
/// Removes an invited friend who has declined. `id` is the room's id without its kind, which the friend
/// doesn't know.
void decline(Change& change, const Caller& friendCalled, std::string_view id);
/// Takes the player out of their room, because they search for a match on this device. Another device may
/// still show the room's lobby. It can bring the player back only if they aren't in another match or search.
void leave(Change& change, const Caller& caller);
/// Handles a change of the player's presence. A player who returns to the home screen on the device with the
/// lobby leaves the room. A player who is unreachable has some time to come back, because they may be
/// inviting friends in another app.
void followPresence(Change& change, const Caller& caller);
void meetDeadline(Change& change, const Path& place);

} // namespace Rooms
