#pragma once

#include "platform/App.h"

#include <string>
#include <vector>

/// Provides the avatars that players can choose, the avatars of computer players, and the flags of countries.
class AvatarsList {
public:
    /// Returns the image files of the built-in avatars. An avatar's id is its index in this list. Avatars
    /// that players can buy have higher ids.
    static const std::vector<std::string>& avatars();
    /// The image for players who have no avatar.
    static constexpr const char* defaultAvatar = "avatars/tiger.png";

    /// Returns the image of an avatar: a file in assets/art or a URL. Instead of an avatar's id, `avatarId`
    /// can be the id of a social-network account, or "0" for the player's own account.
    static std::string getImage(const std::string& avatarId);

    /// Picks a random avatar for a computer player. No avatar is picked again before all five have been used.
    std::string BotAvatar();
    /// Makes all five avatars of computer players available again.
    void SetRandomAvatarlist() { avatarRandom.clear(); }

private:
    std::vector<int> avatarRandom; ///< avatars that `BotAvatar` hasn't picked yet
};

inline AvatarsList& avatarsList() { return app().singleton<AvatarsList>(); }

struct FlagList {
    /// Returns the flag emoji for a two-letter country code. Returns a globe for an invalid code.
    static std::string GetFlag(std::string_view country);
};
