#include "server/store/OwnedAssets.h"

#include "server/ServerData.h"
#include "server/account/Accounts.h"
#include "shared/BuiltInAssets.h"

namespace {

Path placeOf(const std::string& uid, int id) { return {"system", "assets", uid, std::to_string(id)}; }

} // namespace

OwnedAssets::Part OwnedAssets::of(Change& change, const std::string& uid, int id) {
    return change.read<Part>(placeOf(uid, id));
}

bool OwnedAssets::has(Change& change, const std::string& uid, int id) {
    return isDefaultAsset(id) || of(change, uid, id).status == AssetConfig::Bought;
}

bool OwnedAssets::canWear(Change& change, const std::string& uid, AssetType type, int id) {
    for (auto& asset : DefaultAssets)
        if (asset.id == id) return asset.type == type;
    auto* asset = change.data.assets.catalogue.find(std::to_string(id));
    return asset && asset->type == type && has(change, uid, id);
}

int OwnedAssets::countVideo(Change& change, const std::string& uid, int id) {
    auto part = of(change, uid, id);
    ++part.videos;
    change.set(placeOf(uid, id), recordJson(part));
    return part.videos;
}

void OwnedAssets::grant(Change& change, const std::string& uid, int id) {
    auto part = of(change, uid, id);
    part.status = AssetConfig::Bought;
    change.set(placeOf(uid, id), recordJson(part));
}

void OwnedAssets::wear(Change& change, const std::string& uid, int id) {
    for (auto type : AssetTypes)
        if (canWear(change, uid, type, id))
            change.set(Accounts::statsOf({uid}) / "a" / equippedKey(type), id);
}
