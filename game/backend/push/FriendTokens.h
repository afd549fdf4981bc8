#pragma once

#include <string>

/// Push tokens of friends, as this device has last read them.
namespace FriendTokens {

/// Returns a friend's push token, or an empty text if it isn't known.
std::string tokenOf(const std::string& uid);
/// Stores a friend's push token. An empty token deletes the stored one.
void set(const std::string& uid, const std::string& token);

} // namespace FriendTokens
