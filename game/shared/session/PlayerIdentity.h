#pragma once

#include "records/AuthUser.h"

#include <optional>
#include <string>

/// The name, country and avatar of the signed-in player, from the user record that is stored on the device.
struct PlayerIdentity {
    /// Returns the record of the signed-in user. Returns nothing if no record is stored or it can't be read.
    static std::optional<AuthUser> UserData();
    /// Returns the stored record of the signed-in user as a `User`, which has more fields than `AuthUser`.
    static std::optional<User> UsersData();

    /// Returns the player's name, shortened for display. While the scene "EditProfile" is open, returns the
    /// full name.
    static std::string PlayerName();
    static std::string MyName();
    /// Returns the country as two capital letters, or "OT" if unknown.
    static std::string PlayerCountry();
    /// Returns the avatar id of the profile. "0" means the picture of the social-network account.
    static std::string PlayerAvatarId();

    /// Returns the id of the avatar to show: the equipped avatar if there is one, otherwise the profile's
    /// avatar.
    static std::string getUserAvatar();
    /// Returns the avatar id of the profile. If the profile uses the picture of the social-network account,
    /// returns the id of that account.
    static std::string getUserAvatarOld();

    /// Picks a random name for a new guest, such as "Swiftmoon".
    static std::string RandomName();
    /// Picks a random avatar id for a new guest, from "1" to "20".
    static std::string RandomAvatar();
};
