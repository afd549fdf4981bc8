#pragma once

#include "platform/App.h"

#include <string>
#include <vector>

/// Provides the avatars that players can choose, the avatars of computer players, and the flags of countries.
class AvatarsList {
public:
    /// Returns the image files of the built-in avatars. The avatar id is the index. Higher ids belong to
    /// avatars of the asset store.
    static const std::vector<std::string>& avatars();
    /// The image for players who have no avatar.
    static constexpr const char* defaultAvatar = "avatars/tiger.png";

    /// Returns the avatar image of any player. `avatarId` is a built-in avatar, a store asset or the id of a
    /// social-network account; "0" means the social-network picture of the player on this device. For a
    /// social-network picture, the result is a web address. Until that picture is loaded, returns the first
    /// built-in avatar.
    static std::string getImage(const std::string& avatarId);

    /// Picks a random avatar for a computer player. Five calls in a row return five different avatars.
    std::string BotAvatar();
    /// Makes all five avatars of computer players available again.
    void SetRandomAvatarlist() { avatarRandom.clear(); }

private:
    std::vector<int> avatarRandom; ///< avatars that `BotAvatar` hasn't picked yet
};

inline AvatarsList& avatarsList() { return app().the<AvatarsList>(); }

struct FlagList {
    /// Returns the flag emoji for a two-letter country code. Returns a globe for an invalid code.
    static std::string GetFlag(std::string_view country);
};
