#pragma once

#include "records/AssetConfig.h"

#include <map>

/// How an asset looks. The game comes with its pictures, and may lack those of a newer catalogue.
struct AssetBase {
    int id = 0;
    AssetType type = AssetType::STRIKER;
    /// Its name among the pictures of its kind: "strikers/<look>.png", "board/<look>/", "discs/<look>/",
    /// "avatars/<look>.png", "frames/<look>.png". Empty for the usual board and tokens.
    std::string look;

    /// What cards show of it: a file of assets/art. A board has none, since `BoardFace` draws it.
    std::string GetDisplay() const;
};

/// The looks of all assets that this version has pictures of.
class AssetsList {
public:
    AssetsList();

    bool IsAssetAvailable(int id, AssetType type) const;
    /// The kind's default for an id that has no picture, or is of another kind.
    const AssetBase& GetAssets(int id, AssetType type) const;

private:
    std::map<int, AssetBase> assetsBaseDic;
};

/// That of the running game.
const AssetsList& assetsList();
