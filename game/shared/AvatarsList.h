#pragma once

#include "platform/App.h"

#include <string>
#include <vector>

/// The pictures that players choose from, those of computer players, and countries' flags.
class AvatarsList {
public:
    /// By id: "0" is the first. Further ids belong to pictures of the asset store.
    static const std::vector<std::string>& avatars();
    /// Of players without one.
    static constexpr const char* defaultAvatar = "avatars/tiger.png";

    /// The picture of any player: by avatar id, which may be a store asset's or a social-network account's.
    /// "0" is that of this player's own account there. Such a picture is an address; until it has come, the
    /// first avatar stands in its place.
    static std::string getImage(const std::string& avatarId);

    /// A computer player's picture; five in a row are different.
    std::string BotAvatar();
    /// Begins again with all five.
    void SetRandomAvatarlist() { avatarRandom.clear(); }

private:
    std::vector<int> avatarRandom; ///< not drawn yet
};

inline AvatarsList& avatarsList() { return app().the<AvatarsList>(); }

struct FlagList {
    /// The flag of a country's two letters, as an emoji; a globe where there is no such country.
    static std::string GetFlag(std::string_view country);
};
