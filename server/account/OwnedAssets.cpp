#include "server/account/OwnedAssets.h"

#include "records/BuiltInAssets.h"
#include "server/account/Accounts.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/ServerData.h"
#include "time/Spans.h"

namespace {

using Span::Day;

Path placeOf(const std::string& uid, const std::string& key) { return {"system", "assets", uid, key}; }

const AssetConfig* inCatalogue(Change& change, int id) {
    return change.data.assets->catalogue.find(std::to_string(id));
}

void keep(Change& change, const std::string& uid, int id, const OwnedAssets::Part& part) {
    change.set(placeOf(uid, std::to_string(id)), recordJson(part));
}

/// The number of videos that a player has watched on one day.
struct Watched {
    int64_t day = 0;
    int videos = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"d", &Me::day}, {"n", &Me::videos}};
};

} // namespace

OwnedAssets::Part OwnedAssets::of(Change& change, const std::string& uid, int id) {
    auto part = change.read<Part>(placeOf(uid, std::to_string(id)));
    auto* asset = inCatalogue(change, id);
    if (part.status == AssetConfig::Locked && asset && asset->category == AssetCategory::STANDARD)
        part.status = AssetConfig::ForSale;
    return part;
}

bool OwnedAssets::has(Change& change, const std::string& uid, int id) {
    return isDefaultAsset(id) || of(change, uid, id).status == AssetConfig::Bought;
}

bool OwnedAssets::canWear(Change& change, const std::string& uid, AssetType type, int id) {
    for (auto& asset : DefaultAssets)
        if (asset.id == id) return asset.type == type;
    auto* asset = inCatalogue(change, id);
    return (!asset || asset->type == type) && has(change, uid, id);
}

TextMap<int> OwnedAssets::worn(Change& change, const std::string& uid, TextMap<int> chosen) {
    for (auto type : AssetTypes)
        if (auto* id = chosen.find(equippedKey(type)); id && !canWear(change, uid, type, *id))
            chosen.erase(equippedKey(type));
    return chosen;
}

std::optional<int> OwnedAssets::countVideo(Change& change, const std::string& uid, int id) {
    auto today = change.read<Watched>(placeOf(uid, "today"));
    if (today.day != change.now / Day) today = {.day = change.now / Day};
    if (++today.videos > change.data.assets->videosADay) return {};
    change.set(placeOf(uid, "today"), recordJson(today));
    auto part = of(change, uid, id);
    ++part.videos;
    keep(change, uid, id, part);
    return part.videos;
}

OwnedAssets::Part OwnedAssets::addPieces(Change& change, const std::string& uid, int id, int pieces) {
    auto part = of(change, uid, id);
    part.pieces += pieces;
    if (auto* asset = inCatalogue(change, id);
        asset && part.status == AssetConfig::Locked && part.pieces >= asset->pieces)
        part.status = AssetConfig::ForSale;
    keep(change, uid, id, part);
    return part;
}

void OwnedAssets::grant(Change& change, const std::string& uid, int id) {
    auto part = of(change, uid, id);
    part.status = AssetConfig::Bought;
    keep(change, uid, id, part);
}

void OwnedAssets::wear(Change& change, const std::string& uid, int id) {
    if (auto* asset = inCatalogue(change, id); asset && has(change, uid, id))
        change.set(Accounts::statsOf({uid}) / "a" / equippedKey(asset->type), id);
}
