#pragma once

#include <string>

/// The push tokens of friends, as this device has last read them.
namespace FriendTokens {

/// Empty when it isn't known.
std::string of(const std::string& uid);
/// An empty one is forgotten.
void set(const std::string& uid, const std::string& token);

} // namespace FriendTokens
