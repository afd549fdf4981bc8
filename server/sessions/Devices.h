#pragma once

#include "server/records/Change.h"

/// The server's data of each device, under the hash of the device's secret. It has the account, the current
/// run of the app, and the presence to write when that run's session ends.
///
/// A session is a lease, and can outlast its connection. The server that has the connection renews the lease.
/// Any server that finds it expired ends the session.
namespace Devices {

/// Handles the "hello" message of a new connection. Returns true for a new run of the app, which ends the
/// session of the previous run.
bool greet(Change& change, const Path& device, const std::string& run, int64_t connection);
/// Changes the device's account; an empty `uid` signs out. The session of the previous account ends.
void signIn(Change& change, const Path& device, const std::string& uid);
Caller callerOf(Change& change, const Path& device);

/// Stores the presence that is written when the session ends. Throws a `Refusal` for any other path. A null
/// `value` cancels this write.
void writeWhenGone(Change& change, const Path& device, const Path& place, const Json* value);
/// Sets the session to end in `seconds`, if `connection` is still the number of the device's current
/// connection. Returns true if a presence will be written then.
bool endIn(Change& change, const Path& device, int64_t connection, double seconds);
void endSession(Change& change, const Path& device);
/// Handles the deadline of a device. Ends the session if it is still open. Otherwise the session ended an
/// hour ago: then deletes the device's long answers, or the whole device if it has no account.
void meetDeadline(Change& change, const Path& device);

} // namespace Devices
