#include "store/page/AssetShelves.h"

#include <algorithm>

AssetShelves::AssetShelves(const std::array<std::vector<int>, std::size(AssetTypes)>& kinds) {
    for (auto type : AssetTypes) {
        auto& ids = kinds[size_t(type)];
        heads[size_t(type)] = length;
        if (ids.empty()) continue;
        length += HeadHeight;
        for (size_t i = 0; i < ids.size(); i += maxCount) {
            auto first = ids.begin() + long(i);
            lines.push_back({length, {first, first + long(std::min(maxCount, ids.size() - i))}, type});
            length += RowHeight;
        }
    }
    if (length > 0) length += Foot;
}
