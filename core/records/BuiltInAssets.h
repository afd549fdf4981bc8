#pragma once

#include "records/AssetConfig.h"

/// Returns the catalogue of items that is built into the app, sorted by ids as text. The server can send a
/// newer catalogue.
const Assets& builtInAssets();

/// Items that every player owns from the start. They aren't in the catalogue.
struct DefaultAsset {
    int id;
    AssetType type;
};
inline constexpr DefaultAsset DefaultAssets[] = {
    {73, AssetType::STRIKER}, {74, AssetType::THEME}, {75, AssetType::PUCK},
    {76, AssetType::PUCK},    {77, AssetType::FRAME}, {78, AssetType::AVATAR},
};
constexpr bool isDefaultAsset(int id) { return id >= 73 && id <= 78; }
/// Returns the id of the default item of a type.
constexpr int defaultAssetOf(AssetType type) {
    for (auto& asset : DefaultAssets)
        if (asset.type == type) return asset.id;
    return 0;
}
