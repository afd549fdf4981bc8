#pragma once

#include "records/PlayerStatus.h"

/// How a player is shown wherever there is a portrait.
struct Portrait {
    std::string avatar;          ///< a file of assets/art, or an address
    std::string frame = "brass"; ///< a file of assets/art/frames
    /// The avatar is the profile's. A picture of the social network may be on its way yet.
    bool isOfProfile = true;
};

/// What the player has put on goes first, where this device has the picture.
Portrait portraitOf(const UserInPs& player);
/// That of the player at this device.
Portrait ownPortrait();

/// The name that stands with it, anywhere but on the player's own page: one of more than twelve characters is
/// cut.
std::string shortName(const std::string& name);
