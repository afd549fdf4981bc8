#pragma once

#include "records/AssetConfig.h"

#include <array>
#include <vector>

/// The layout of the item store: three items in a row, with a heading above the first row of each type. All
/// lengths are in design pixels.
struct AssetShelves {
    static constexpr size_t maxCount = 3;
    static constexpr double RowHeight = 478, HeadingHeight = 132, BottomMargin = 40;

    struct ItemRow {
        double top = 0;
        std::vector<int> ids;
        AssetType type = AssetType::STRIKER;
        bool operator==(const ItemRow&) const = default;
    };

    AssetShelves() = default;
    /// `idsByType` has the items of each type, in the order in which they are shown.
    explicit AssetShelves(const std::array<std::vector<int>, std::size(AssetTypes)>& idsByType);

    std::vector<ItemRow> rows;
    /// Position of each type's heading. If a type has no items, its position is that of the next heading.
    std::array<double, std::size(AssetTypes)> headingTops{};
    double height = 0;
};
