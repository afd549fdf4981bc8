#include "shared/AssetsList.h"

#include "platform/App.h"
#include "platform/Numbers.h"
#include "records/BuiltInAssets.h"

#include <fstream>

namespace {

/// An entry of `art/collection.json`: the kind of a cosmetic item and the name of its image.
struct CollectionEntry {
    std::string kind, name;

    template <class Me> static inline const Field<Me> fields[] = {{"kind", &Me::kind}, {"name", &Me::name}};
};

struct Collection {
    TextMap<CollectionEntry> assets;

    template <class Me> static inline const Field<Me> fields[] = {{"assets", &Me::assets}};
};

std::optional<AssetType> typeOf(std::string_view kind) {
    static constexpr std::string_view kinds[] = {"striker", "board", "tokens", "avatar", "frame"};
    for (auto type : AssetTypes)
        if (kinds[size_t(type)] == kind) return type;
    return {};
}

} // namespace

std::string AssetBase::GetDisplay() const {
    switch (type) {
    case AssetType::STRIKER:
        return "strikers/" + imageName + ".png";
    case AssetType::THEME: // a board, which has several images in a folder
        return "";
    case AssetType::PUCK: // a set of discs, represented by the black one
        return "discs/" + (imageName.empty() ? "" : imageName + "/") + "black.png";
    case AssetType::AVATAR:
        return "avatars/" + imageName + ".png";
    case AssetType::FRAME:
        return "frames/" + imageName + ".png";
    }
    return "";
}

/// Lists all cosmetic items: the default ones, and those in `collection.json`.
AssetsList::AssetsList() {
    for (auto [id, type] : DefaultAssets) assetsBaseDic[id] = {id, type, ""};
    std::ifstream file(app().options().assets + "/art/collection.json");
    std::string text(std::istreambuf_iterator<char>(file), {});
    auto collection = readRecordText<Collection>(text);
    if (!collection) {
        logFailure("art/collection.json is invalid: " + collection.problem);
        return;
    }
    for (auto& [key, entry] : collection->assets) {
        auto id = numberOf<int>(key);
        auto type = typeOf(entry.kind);
        if (id && type) assetsBaseDic[*id] = {*id, *type, entry.name};
    }
}

bool AssetsList::IsAssetAvailable(int id, AssetType type) const {
    auto it = assetsBaseDic.find(id);
    return it != assetsBaseDic.end() && it->second.type == type;
}

const AssetBase& AssetsList::GetAssets(int id, AssetType type) const {
    return assetsBaseDic.at(IsAssetAvailable(id, type) ? id : defaultAssetOf(type));
}

const AssetsList& assetsList() { return app().singleton<AssetsList>(); }
