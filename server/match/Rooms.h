#pragma once

#include "server/records/WriteRequest.h"

/// Private rooms, where friends gather until the room's creator starts their match.
///
/// A player can be in only one room. Fees are paid when the match starts, not in the room. A room is deleted
/// after a day without changes.
namespace Rooms {

/// Handles a room record that a client writes. The change can create the room, join or leave it, start its
/// match, or open it again after a match.
void handleWrite(const WriteRequest& request);
/// Notes that a member of the room has invited a friend. The friend is expected for a minute.
void invite(Change& change, const Caller& member, const Path& path, const std::string& friendsUid);
/// Deletes a friend's invitation to the room `id`, because the friend has declined it.
void decline(Change& change, const Caller& invitedFriend, std::string_view id);
/// Takes the player out of their room when they begin to search for a match.
void leave(Change& change, const Caller& caller);
/// Returns whether the player is in a room, search or match.
bool isBusy(Change& change, const std::string& uid);
/// Handles a change of the player's presence. If the player returns from the lobby to the home screen, they
/// leave the room. If they go offline, they have some time to come back.
void followPresence(Change& change, const Caller& caller);
void handleDeadline(Change& change, const Path& path);

} // namespace Rooms
