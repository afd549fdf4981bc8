#pragma once

#include "records/PlayerStatus.h"

/// A player's avatar and frame, as all screens show them.
struct Portrait {
    std::string avatar;          ///< a file in assets/art, or a URL
    std::string frame = "brass"; ///< a file in assets/art/frames
    /// False if an equipped item replaces the avatar from the player's profile.
    bool isProfileAvatar = true;
};

/// Returns a player's portrait. An equipped avatar or frame is used only if this device has its image.
Portrait portraitOf(const UserInPs& player);
/// Returns the portrait of the player on this device.
Portrait ownPortrait();

/// Shortens a name to twelve characters, for display beside a portrait. Only the player's own profile page
/// shows the full name.
std::string shortName(const std::string& name);
