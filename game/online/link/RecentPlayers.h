#pragma once

#include <string>

/// The list of those whom the player has met in online matches, the latest last.
namespace RecentPlayers {

struct Met {
    std::string name, avatarId;
    std::string provider; ///< how they are signed in; a guest can't become a friend
};
/// Whoever is met again moves to the end. Where there is no room the first one goes.
void add(const std::string& uid, const Met& player);

} // namespace RecentPlayers
