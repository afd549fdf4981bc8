#pragma once

#include "records/PlayerStatus.h"

/// A player's avatar and frame, as all screens show them.
struct Portrait {
    std::string avatar;          ///< a file in assets/art, or a web address
    std::string frame = "brass"; ///< a file in assets/art/frames
    /// True if the avatar is from the player's profile, not an equipped asset. A social-network picture may
    /// not be loaded yet.
    bool isOfProfile = true;
};

/// Returns the portrait of a player. An equipped avatar or frame is used if this device has its image.
Portrait portraitOf(const UserInPs& player);
/// Returns the portrait of the player on this device.
Portrait ownPortrait();

/// Shortens a name to twelve characters, for display beside a portrait. The player's own page shows the full
/// name.
std::string shortName(const std::string& name);
