#pragma once

#include "server/records/Change.h"

/// Notifies the player's client of a reward that the server has paid because the player didn't claim it.
/// `kind` is "c" for coins, "g" for gems, or "b" for bumper spins.
inline void notifyPayment(Change& change, const std::string& uid, const char* kind, int64_t amount) {
    change.add({"event", "E", uid, "r", kind}, amount);
}
