#pragma once

#include "platform/Json.h"

#include <functional>
#include <string>
#include <vector>

class OwnServer;
struct ServerData;

/// Something that players get for nothing, or for watching videos.
struct Gift {
    std::string name, function;
    bool takesVideos = false;
    /// Of the calls that take all there is at a time. Whoever calls too early gets nothing.
    std::vector<Json> calls = {Json::object()};
    /// For what takes more than a call.
    std::function<void(OwnServer&)> won = {};

    void take(OwnServer& server) const;

    static std::vector<Gift> all(const ServerData& data);
};
