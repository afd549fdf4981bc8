#pragma once

#include "server/World.h"

/// Lets the server forget which requests of its clients it has processed, as after the loss of its latest
/// data. The clients notice this when they connect again.
inline void forgetRequests(World& world) {
    for (auto& [key, row] : std::map(world.database->rows.begin(), world.database->rows.end()))
        if (key.starts_with("system/devices/")) world.setServerValue(key + "/run", "another run of the game");
}
