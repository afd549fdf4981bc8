#pragma once

#include "server/records/Change.h"
#include "shared/records/AssetConfig.h"

/// What players have of the catalogue's assets. Only the server knows; games are told.
namespace OwnedAssets {

/// What a player has of one asset.
struct Part {
    int pieces = 0;
    int status = AssetConfig::Locked;
    int videos = 0; ///< watched for it

    template <class Me>
    static inline const Field<Me> fields[] = {{"cp", &Me::pieces}, {"s", &Me::status}, {"vw", &Me::videos}};
};

Part of(Change& change, const std::string& uid, int id);
/// Everybody owns the defaults.
bool has(Change& change, const std::string& uid, int id);
/// He owns it, and it is of that kind.
bool canWear(Change& change, const std::string& uid, AssetType type, int id);
/// He has watched one more video for it; gives how many that makes.
int countVideo(Change& change, const std::string& uid, int id);
/// It is the player's from now on: bought, won or given.
void grant(Change& change, const std::string& uid, int id);
/// Puts on what he owns; nothing else.
void wear(Change& change, const std::string& uid, int id);

} // namespace OwnedAssets
