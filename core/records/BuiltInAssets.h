#pragma once

#include "records/AssetConfig.h"

/// The catalogue that the game comes with, in the order of its ids as text. The server begins from the same,
/// and its data say what has changed since.
const Assets& builtInAssets();

/// What everybody owns. No record of a catalogue takes their place.
struct DefaultAsset {
    int id;
    AssetType type;
};
inline constexpr DefaultAsset DefaultAssets[] = {
    {73, AssetType::STRIKER}, {74, AssetType::THEME}, {75, AssetType::PUCK},
    {76, AssetType::PUCK},    {77, AssetType::FRAME}, {78, AssetType::AVATAR},
};
constexpr bool isDefaultAsset(int id) { return id >= 73 && id <= 78; }
/// The first of its kind.
constexpr int defaultAssetOf(AssetType type) {
    for (auto& asset : DefaultAssets)
        if (asset.type == type) return asset.id;
    return 0;
}
