#pragma once

#include "server/records/Change.h"

/// A write that a game has requested.
struct WriteRequest {
    Change& change;
    const Caller& caller;
    const Path& place;
    const Json& value;
    bool isLive = false; ///< outdated within a moment, and never stored
};
