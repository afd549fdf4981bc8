#pragma once

#include "records/AssetConfig.h"

#include <map>

/// A cosmetic item, such as a striker or an avatar, and the name of its image files. These files are a part
/// of the app, so older versions lack images for new items.
struct AssetBase {
    int id = 0;
    AssetType type = AssetType::STRIKER;
    /// The item's name in the paths of its images: "strikers/<look>.png", "board/<look>/", "discs/<look>/",
    /// "avatars/<look>.png" or "frames/<look>.png". Empty for the default board and the default tokens.
    std::string imageName;

    /// Returns the path of the item's preview image in assets/art. Empty for a board, because the QML type
    /// `BoardFace` draws the previews of boards.
    std::string GetDisplay() const;
};

/// Lists all cosmetic items that this version of the app has images for.
class AssetsList {
public:
    AssetsList();

    bool IsAssetAvailable(int id, AssetType type) const;
    /// Returns the cosmetic item with this id. If the id is unknown or belongs to another kind of item,
    /// returns the default item of `type`.
    const AssetBase& GetAssets(int id, AssetType type) const;

private:
    std::map<int, AssetBase> assetsBaseDic;
};

const AssetsList& assetsList();
