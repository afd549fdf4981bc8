#pragma once

#include "server/records/Change.h"

/// What the server keeps of a device, under the hash of its secret: its account, the run of the game that it
/// knows, and the presence that is to be written when that run's session ends.
///
/// A session is a lease, not a line: the server that has the line renews it, and whichever server finds it
/// due ends it.
namespace Devices {

/// A game says hello on a new line. Says whether its run is a new one, which ends the session before.
bool greet(Change& change, const Path& device, const std::string& run, int64_t line);
/// Another account, or none, from now on. The session of the one before ends.
void signIn(Change& change, const Path& device, const std::string& uid);
Caller callerOf(Change& change, const Path& device);

/// Nothing but his presence. Without a value, nothing is written any more.
void writeWhenGone(Change& change, const Path& device, const Path& place, const Json* value);
/// Has the session end after so many seconds, if that line is still the device's. Says whether anything waits
/// for its end.
bool endIn(Change& change, const Path& device, int64_t line, double seconds);
void endSession(Change& change, const Path& device);
/// Ends its session, and an hour later forgets its long answers, or all of a device that has no account.
void meetDeadline(Change& change, const Path& device);

} // namespace Devices
