#pragma once

#include "server/records/Change.h"

/// Notes what the player was given without asking for it: "c" for coins, "g" for gems, "b" for bumper spins.
/// The player's client shows a message about the gift, and then deletes this record.
inline void noteArrival(Change& change, const std::string& uid, const char* what, int64_t amount) {
    change.add({"event", "E", uid, "r", what}, amount);
}
