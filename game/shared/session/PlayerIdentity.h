#pragma once

#include "records/AuthUser.h"

#include <optional>
#include <string>

/// Returns the name, country and avatar of the signed-in player. Each call reads the stored user record
/// again. If there is no record, the texts are empty.
struct PlayerIdentity {
    /// Returns the record of the signed-in user. Returns nothing if no record is stored or it can't be read.
    static std::optional<AuthUser> UserData();
    /// Returns the same user record in the server's format, which has more fields.
    static std::optional<User> UsersData();

    /// Returns the player's name in the short form that screens show. On the screen where the player edits
    /// it, returns the full name.
    static std::string PlayerName();
    static std::string MyName();
    /// Returns the country as two capital letters, or "OT" if unknown.
    static std::string PlayerCountry();
    /// Returns the avatar id of the profile. "0" means the picture of the social-network account.
    static std::string PlayerAvatarId();

    /// Returns the id of the avatar to show: the equipped avatar if there is one, otherwise the profile's
    /// avatar.
    static std::string getUserAvatar();
    /// Returns the avatar id of the profile, even if another avatar is equipped.
    static std::string getUserAvatarOld();

    /// Picks a random name for a new guest, such as "Swiftmoon".
    static std::string RandomName();
    /// Picks a random avatar id for a new guest, from "1" to "20".
    static std::string RandomAvatar();
};
