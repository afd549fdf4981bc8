#pragma once

#include "server/records/Change.h"

/// Something that a game writes.
struct Written {
    Change& change;
    const Caller& caller;
    const Path& place;
    const Json& value;
    bool isLive = false; ///< it means nothing after a moment
};
