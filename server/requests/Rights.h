#pragma once

#include "server/records/Change.h"

/// The access rights of clients: which paths they may read and write. A path without a row in the table is
/// closed, and before the sign-in all paths are closed.
namespace Rights {

/// Throws a `Refusal` if the caller may not read at `path`.
void checkRead(Change& change, const Caller& caller, const Path& path);

/// Checks and writes the values that a client has sent, and runs the actions that depend on them. Throws a
/// `Refusal` and writes nothing if one of the values isn't allowed.
void write(Change& change, const Caller& caller, std::vector<std::pair<Path, Json>> values,
           bool isLive = false);

} // namespace Rights
