#include "server/account/OwnedAssets.h"

#include "records/BuiltInAssets.h"
#include "server/account/Accounts.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/ServerData.h"
#include "time/Spans.h"

namespace {

using Span::Day;

Path pathOf(const std::string& uid, const std::string& key) { return {"system", "assets", uid, key}; }

const AssetConfig* findAsset(Change& change, int id) {
    return change.data.assets->catalogue.find(std::to_string(id));
}

void storeProgress(Change& change, const std::string& uid, int id, const OwnedAssets::Progress& progress) {
    change.set(pathOf(uid, std::to_string(id)), recordJson(progress));
    Accounts::countChange(change, {uid});
}

/// The number of videos that a player has watched on one day.
struct WatchedVideos {
    int64_t day = 0;
    int videos = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"d", &Me::day}, {"n", &Me::videos}};
};

} // namespace

OwnedAssets::Progress OwnedAssets::progressOf(Change& change, const std::string& uid, int id) {
    auto progress = change.read<Progress>(pathOf(uid, std::to_string(id)));
    auto* asset = findAsset(change, id);
    if (progress.status == AssetConfig::Locked && asset && asset->category == AssetCategory::STANDARD)
        progress.status = AssetConfig::ForSale;
    return progress;
}

bool OwnedAssets::isOwned(Change& change, const std::string& uid, int id) {
    return isDefaultAsset(id) || progressOf(change, uid, id).status == AssetConfig::Bought;
}

bool OwnedAssets::canEquip(Change& change, const std::string& uid, AssetType type, int id) {
    for (auto& asset : DefaultAssets)
        if (asset.id == id) return asset.type == type;
    auto* asset = findAsset(change, id);
    return (!asset || asset->type == type) && isOwned(change, uid, id);
}

TextMap<int> OwnedAssets::onlyUsable(Change& change, const std::string& uid, TextMap<int> chosen) {
    for (auto type : AssetTypes)
        if (auto* id = chosen.find(equippedKey(type)); id && !canEquip(change, uid, type, *id))
            chosen.erase(equippedKey(type));
    return chosen;
}

std::optional<int> OwnedAssets::countVideo(Change& change, const std::string& uid, int id) {
    auto today = change.read<WatchedVideos>(pathOf(uid, "today"));
    if (today.day != change.now / Day) today = {.day = change.now / Day};
    if (++today.videos > change.data.assets->videosADay) return {}; // the daily limit
    change.set(pathOf(uid, "today"), recordJson(today));
    auto progress = progressOf(change, uid, id); // towards the item for which the player watches videos
    ++progress.videos;
    storeProgress(change, uid, id, progress);
    return progress.videos;
}

OwnedAssets::Progress OwnedAssets::addPieces(Change& change, const std::string& uid, int id, int pieces) {
    auto progress = progressOf(change, uid, id);
    progress.pieces += pieces;
    auto* asset = findAsset(change, id);
    // Chests contain pieces of items. An item with all its pieces isn't free, but the player can now buy it.
    bool hasAllPieces = asset && progress.pieces >= asset->pieces;
    if (hasAllPieces && progress.status == AssetConfig::Locked) progress.status = AssetConfig::ForSale;
    storeProgress(change, uid, id, progress);
    return progress;
}

void OwnedAssets::grant(Change& change, const std::string& uid, int id) {
    auto progress = progressOf(change, uid, id);
    progress.status = AssetConfig::Bought;
    storeProgress(change, uid, id, progress);
}

void OwnedAssets::equip(Change& change, const std::string& uid, int id) {
    if (auto* asset = findAsset(change, id); asset && isOwned(change, uid, id))
        change.set(Accounts::statsPath({uid}) / "a" / equippedKey(asset->type), id);
}
