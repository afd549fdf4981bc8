#pragma once

#include "records/PlayerStatus.h"

/// A player's avatar and frame, as all screens show them.
struct Portrait {
    std::string avatar;          ///< a file in assets/art, or a URL
    std::string frame = "brass"; ///< a file in assets/art/frames
    /// True if the avatar belongs to the player's profile, and false if it is an equipped item. The profile's
    /// avatar can be a social-network picture that isn't loaded yet.
    bool isOfProfile = true;
};

/// Returns the portrait of a player. An equipped avatar or frame is used if this device has its image.
Portrait portraitOf(const UserInPs& player);
/// Returns the portrait of the player on this device.
Portrait ownPortrait();

/// Shortens a name to twelve characters, for display beside a portrait. Only the player's own profile page
/// shows the full name.
std::string shortName(const std::string& name);
