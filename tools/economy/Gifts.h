#pragma once

#include "platform/Json.h"

#include <functional>
#include <string>
#include <vector>

class OwnServer;
struct ServerData;

/// A reward that players get for free, or for watching videos.
struct Gift {
    std::string name, function;
    bool needsVideos = false;
    /// The arguments for each call of `function`. Calls for rewards that aren't available yet have no effect.
    std::vector<Json> calls = {Json::object()};
    /// If set, `claim` calls `customClaim` instead of the server function.
    std::function<void(OwnServer&)> customClaim = {};

    void claim(OwnServer& server) const;

    static std::vector<Gift> all(const ServerData& data);
};
