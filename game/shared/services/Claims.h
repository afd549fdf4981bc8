#pragma once

#include "platform/JsonName.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// What the server has yet to do for the player: pay what he has earned, charge what he has used. It does
/// each once, though the game ends or the line is cut before its answer has come.
class Claims {
public:
    virtual ~Claims() = default;
    /// Has a function of the server do one more. `then` hears the reply if that comes in this run.
    virtual void claim(const std::string& function, Json&& arguments,
                       std::function<void(const Json& reply)> then) = 0;
    /// The arguments of those that it hasn't answered.
    virtual std::vector<Json> owed(std::string_view function) const = 0;
};
