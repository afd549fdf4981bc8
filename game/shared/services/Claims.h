#pragma once

#include "platform/JsonName.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// Sends requests that pay out a reward, or that charge the player for an item. The server processes each
/// request exactly once, even if the connection breaks.
class Claims {
public:
    virtual ~Claims() = default;
    /// Stores a request on the device, and sends it to a function of the server. `onReply` receives the
    /// reply, unless the app is closed before the reply arrives.
    virtual void claim(const std::string& function, Json&& arguments,
                       std::function<void(const Json& reply)> onReply) = 0;
    /// Returns the arguments of all unanswered requests to a function of the server.
    virtual std::vector<Json> unanswered(std::string_view function) const = 0;
};
