#pragma once

#include "server/records/Change.h"

/// A write that a game has requested.
struct Written {
    Change& change;
    const Caller& caller;
    const Path& place;
    const Json& value;
    bool isLive = false; ///< outdated within a moment, and never stored
};
