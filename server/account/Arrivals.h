#pragma once

#include "server/records/Change.h"

/// Notes what a player was given without asking for it: "c" for coins, "g" for gems, "b" for bumper spins.
/// His game tells him, and takes the note away.
inline void noteArrival(Change& change, const std::string& uid, const char* what, int64_t amount) {
    change.add({"event", "E", uid, "r", what}, amount);
}
