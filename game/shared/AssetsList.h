#pragma once

#include "records/AssetConfig.h"

#include <map>

/// Describes which image files draw an asset. The game ships with these images, so a newer catalogue may
/// contain assets that have none here.
struct AssetBase {
    int id = 0;
    AssetType type = AssetType::STRIKER;
    /// The asset's name in its image paths: "strikers/<look>.png", "board/<look>/", "discs/<look>/",
    /// "avatars/<look>.png" or "frames/<look>.png". Empty for the default board and the default tokens.
    std::string look;

    /// Returns the image that cards show of the asset, as a path in assets/art. Empty for a board, because
    /// `BoardFace` draws boards.
    std::string GetDisplay() const;
};

/// Lists all assets that this version of the game has images for.
class AssetsList {
public:
    AssetsList();

    bool IsAssetAvailable(int id, AssetType type) const;
    /// Returns the asset with this id. If the id is unknown or belongs to another kind, returns the default
    /// asset of `type`.
    const AssetBase& GetAssets(int id, AssetType type) const;

private:
    std::map<int, AssetBase> assetsBaseDic;
};

/// Returns the asset list of the running game.
const AssetsList& assetsList();
