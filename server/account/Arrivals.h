#pragma once

#include "server/records/Change.h"

/// Records what a player was given without asking: "c" for coins, "g" for gems, "b" for bumper spins. The
/// player's game shows a message, and then deletes this record.
inline void noteArrival(Change& change, const std::string& uid, const char* what, int64_t amount) {
    change.add({"event", "E", uid, "r", what}, amount);
}
