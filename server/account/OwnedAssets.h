#pragma once

#include "records/AssetConfig.h"
#include "server/records/Change.h"

#include <optional>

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

/// What is standard is for sale from the start.
Part of(Change& change, const std::string& uid, int id);
/// Everybody owns the defaults.
bool has(Change& change, const std::string& uid, int id);
/// He owns it, and it is of that kind. What he bought stays his when the catalogue has lost it.
bool canWear(Change& change, const std::string& uid, AssetType type, int id);
/// Of what he has put on, by `equippedKey`, that which he may.
TextMap<int> worn(Change& change, const std::string& uid, TextMap<int> chosen);
/// He has watched one more video for it; gives how many that makes, or none when he has watched enough today.
std::optional<int> countVideo(Change& change, const std::string& uid, int id);
/// Pieces of it out of a chest. With the last one it is for sale.
Part addPieces(Change& change, const std::string& uid, int id, int pieces);
/// It is the player's from now on: bought, won or given.
void grant(Change& change, const std::string& uid, int id);
/// Puts on what he owns; nothing else.
void wear(Change& change, const std::string& uid, int id);

} // namespace OwnedAssets
