#pragma once

#include "server/records/Written.h"

/// Private rooms, where friends gather until the one who made it starts their match: the records
/// "lobby/R/<id>", "lobby/T/<id>" and "lobby/TP/<id>".
///
/// Each player is in one room at most, and nothing is paid in it. One that nothing has happened in for a day
/// is gone.
namespace Rooms {

/// Does what the room that a game writes asks for: makes it, joins, leaves, starts the match, or opens it
/// again after one.
void take(const Written& asked);
/// A member has called a friend, who is expected for a while.
void call(Change& change, const Caller& member, const Path& place, const std::string& friendsUid);
/// The friend doesn't come. He knows only the id.
void decline(Change& change, const Caller& friendCalled, std::string_view id);
/// He looks for a match on that device, and is in no room any more. The lobby that another of his devices
/// still shows brings him back only when he is nowhere else.
void leave(Change& change, const Caller& caller);
/// Whoever is at home again where his lobby was has left. Whoever can't be reached there may be looking for
/// friends in another app, and has a while to come back.
void followPresence(Change& change, const Caller& caller);
void meetDeadline(Change& change, const Path& place);

} // namespace Rooms
