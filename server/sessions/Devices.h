#pragma once

#include "server/records/Change.h"

/// The server's data of each device, such as its account and its session. The key of a device is the hash of
/// its secret.
///
/// While a device is connected, its server renews the lease of the session. The session ends when the lease
/// expires. If that server has failed, another server ends the session.
namespace Devices {

/// Keys in the record of a device: the id of the app's current run, the number of the latest connection, the
/// id of the server's data about this run, and the number of ended sessions.
inline constexpr const char *RunKey = "run", *ConnectionKey = "line", *MemoryKey = "memory",
                            *SessionKey = "session";

/// Handles the "hello" message of a new connection. Returns true for a new run of the app, which ends the
/// session of the previous run.
bool connect(Change& change, const Path& device, const std::string& runId, int64_t connectionNumber);
/// Changes the device's account; an empty `uid` signs out. The session of the previous account ends.
void signIn(Change& change, const Path& device, const std::string& uid);
Caller callerOf(Change& change, const Path& device);

/// When the session ends, the server will write `value` to the player's presence. If `value` is null, it will
/// write nothing. Throws a `Refusal` if `path` isn't the path of the player's presence.
void writeAtSessionEnd(Change& change, const Path& device, const Path& path, const Json* value);
/// Sets the session to end in `seconds`, unless the device has a newer connection. Returns whether the server
/// will write the player's presence at the end of the session.
bool scheduleSessionEnd(Change& change, const Path& device, int64_t connectionNumber, double seconds);
void endSession(Change& change, const Path& device);
/// Called at the deadline of a device. Ends the session, or deletes old data if the session has already
/// ended.
void handleDeadline(Change& change, const Path& device);

} // namespace Devices
