/*
 * Stacks headings and rows from top to bottom, with `height` as the running position.
 */
#include "store/page/AssetShelves.h"

#include <algorithm>

AssetShelves::AssetShelves(const std::array<std::vector<int>, std::size(AssetTypes)>& idsByType) {
    for (auto type : AssetTypes) {
        auto& ids = idsByType[size_t(type)];
        headingTops[size_t(type)] = height;
        if (ids.empty()) continue;
        height += HeadingHeight;
        // Seven ids give rows of 3, 3 and 1, so their shelf takes 132 + 3 * 478 = 1566 pixels.
        for (size_t i = 0; i < ids.size(); i += maxCount) { // `maxCount` items in each row
            auto first = ids.begin() + long(i);
            auto last = first + long(std::min(maxCount, ids.size() - i));
            rows.push_back({height, {first, last}, type});
            height += RowHeight;
        }
    }
    // Without any items, the height stays 0.
    if (height > 0) height += BottomMargin;
}
