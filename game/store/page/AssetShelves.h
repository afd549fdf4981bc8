#pragma once

#include "records/AssetConfig.h"

#include <array>
#include <vector>

/// Which asset lies where in the store: three to a row, and room for a heading above each kind's first row.
/// Lengths are design pixels.
struct AssetShelves {
    static constexpr size_t maxCount = 3;
    static constexpr double RowHeight = 478, HeadHeight = 132, Foot = 40;

    struct Line {
        double top = 0;
        std::vector<int> ids;
        AssetType type = AssetType::STRIKER;
        bool operator==(const Line&) const = default;
    };

    AssetShelves() = default;
    /// The assets of each kind, in their order.
    explicit AssetShelves(const std::array<std::vector<int>, std::size(AssetTypes)>& kinds);

    std::vector<Line> lines;
    /// Where each kind's heading lies. A kind without assets lies where the next one does.
    std::array<double, std::size(AssetTypes)> heads{};
    double length = 0;
};
