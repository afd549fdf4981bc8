#pragma once

#include "server/records/Change.h"

/// A value that a client wants to write.
struct WriteRequest {
    Change& change;
    const Caller& caller;
    const Path& path;
    const Json& value;
    bool isLive = false; ///< outdated within a moment, and never stored
};
