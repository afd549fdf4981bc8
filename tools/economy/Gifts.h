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
    bool takesVideos = false;
    /// The arguments for each call of `function`. Together, the calls claim everything that is available at
    /// one time. A call that comes too early gets nothing.
    std::vector<Json> calls = {Json::object()};
    /// Claims the reward. Only set if calls of `function` aren't enough for that.
    std::function<void(OwnServer&)> won = {};

    void take(OwnServer& server) const;

    static std::vector<Gift> all(const ServerData& data);
};
