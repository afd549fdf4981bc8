#pragma once

#include "records/AuthUser.h"

#include <optional>
#include <string>

/// Who the player is, read anew from the stored user record each time. Without a record the texts are empty.
struct PlayerIdentity {
    /// The signed-in user's record; nothing when none is stored or it can't be read.
    static std::optional<AuthUser> UserData();
    /// The same in the server's fuller form.
    static std::optional<User> UsersData();

    /// The name as other screens show it: short, but whole where the player edits it.
    static std::string PlayerName();
    static std::string MyName();
    /// Two capital letters; "OT" when unknown.
    static std::string PlayerCountry();
    /// "0" stands for the picture of the social-network account.
    static std::string PlayerAvatarId();

    /// The avatar to show: the equipped one, else the profile's.
    static std::string getUserAvatar();
    /// The profile's, whatever is equipped.
    static std::string getUserAvatarOld();

    /// A name for a new guest, such as "Swiftmoon".
    static std::string RandomName();
    /// An avatar for a new guest, "1" to "20".
    static std::string RandomAvatar();
};
