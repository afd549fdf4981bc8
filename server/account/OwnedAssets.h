#pragma once

#include "records/AssetConfig.h"
#include "server/records/Change.h"

#include <optional>

/// The items from the catalogue that players own or collect, such as strikers. Only the server writes these
/// records, and clients receive copies.
namespace OwnedAssets {

/// A player's progress towards owning one item.
struct Progress {
    int pieces = 0;
    int status = AssetConfig::Locked;
    int videos = 0; ///< watched for this item

    template <class Me>
    static inline const Field<Me> fields[] = {{"cp", &Me::pieces}, {"s", &Me::status}, {"vw", &Me::videos}};
};

/// Returns the player's progress towards an item.
Progress progressOf(Change& change, const std::string& uid, int id);
/// True if the player owns the item. All players own the default items.
bool isOwned(Change& change, const std::string& uid, int id);
/// True if the player owns the item and the item has this type. Owners can still use items that are no longer
/// in the catalogue.
bool canEquip(Change& change, const std::string& uid, AssetType type, int id);
/// Returns `chosen` without the items that the player can't use. The keys of the map come from `equippedKey`.
TextMap<int> onlyUsable(Change& change, const std::string& uid, TextMap<int> chosen);
/// Counts a video that the player has watched to get an item. Returns how many they have watched for this
/// item, or nothing if the daily maximum was already reached.
std::optional<int> countVideo(Change& change, const std::string& uid, int id);
/// Adds pieces of an item from a chest. Once the player has all pieces, they can buy the item.
Progress addPieces(Change& change, const std::string& uid, int id, int pieces);
/// Makes the player the owner of an item that was bought, won or given.
void grant(Change& change, const std::string& uid, int id);
/// Equips an item if the player owns it. Otherwise does nothing.
void equip(Change& change, const std::string& uid, int id);

} // namespace OwnedAssets
