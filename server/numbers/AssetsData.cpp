#include "server/numbers/AssetsData.h"

#include "platform/Numbers.h"
#include "records/BuiltInAssets.h"
#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

void readAssets(ServerData& data, const Json& file) {
    auto assets = recordJson(builtInAssets());
    assets.merge_patch(Tree::member(file, "changes")); // the file has only the differences
    data.assets->catalogue = readOrRefuse<Assets>(assets);
    for (auto& [key, asset] : data.assets->catalogue) {
        auto id = numberOf<int>(key);
        require(id && asset.assetCost.value > 0, "asset " + key + " has no number or no price");
        asset.id = *id;
    }
    data.assets->videosADay = readOrRefuse<int>(Tree::member(file, "videosADay"));
    require(data.assets->videosADay > 0, "videosADay must be above 0");
}
