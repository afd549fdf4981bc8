#pragma once

#include "records/AssetConfig.h"
#include "server/records/Change.h"

#include <optional>

/// The assets that players own from the catalogue, such as strikers. Only the server writes these records,
/// and games receive copies.
namespace OwnedAssets {

/// What a player has of one asset.
struct Part {
    int pieces = 0;
    int status = AssetConfig::Locked;
    int videos = 0; ///< watched for this asset

    template <class Me>
    static inline const Field<Me> fields[] = {{"cp", &Me::pieces}, {"s", &Me::status}, {"vw", &Me::videos}};
};

/// Returns what the player has of an asset. Standard assets are for sale from the start.
Part of(Change& change, const std::string& uid, int id);
/// True if the player owns the asset. All players own the default assets.
bool has(Change& change, const std::string& uid, int id);
/// True if the player owns the asset and the asset has this type. Players keep bought assets that were
/// removed from the catalogue.
bool canWear(Change& change, const std::string& uid, AssetType type, int id);
/// Returns the equipped assets in `chosen` that the player may use. The keys are those of `equippedKey`.
TextMap<int> worn(Change& change, const std::string& uid, TextMap<int> chosen);
/// Counts a video that the player has watched for an asset. Returns the number of videos for that asset, or
/// nothing if the player has already watched the daily maximum.
std::optional<int> countVideo(Change& change, const std::string& uid, int id);
/// Adds pieces of an asset from a chest. Once the player has all pieces, the asset is for sale.
Part addPieces(Change& change, const std::string& uid, int id, int pieces);
/// Makes the player the owner of an asset that was bought, won or given.
void grant(Change& change, const std::string& uid, int id);
/// Equips an asset if the player owns it. Otherwise does nothing.
void wear(Change& change, const std::string& uid, int id);

} // namespace OwnedAssets
