#include "rooms/bets/StrikerPopup.h"

#include "records/BuiltInAssets.h"
#include "shared/services/Clips.h"
#include "shared/session/PlayerStats.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetOffer.h"

StrikerPopup::Owned::Owned(int id) : id(id) {
    look = AssetSight(id, AssetType::STRIKER).look;
    qualities.tellOf(id);
}

StrikerPopup::StrikerPopup() : PopupAnimation("StrikerPopup") {
    for (auto* asset : assetsManager().GetAssetsByType(AssetType::STRIKER))
        if (assetsManager().GetAssetStatus(asset->id, asset->type) >= AssetStatus::Owned)
            strikers.add(asset->id).card.onClick = [this, id = asset->id] { choose(id); };
    more.show(strikers.size() < 2);
    closeBtn.onClick = [this] { ClosePopup(); };
    assetsManager().onChanged.connect(this, [this] { show(); });
    show();
}

int StrikerPopup::chosen() {
    auto* id = equippedAssets().find(equippedKey(AssetType::STRIKER));
    return id ? *id : defaultAssetOf(AssetType::STRIKER);
}

void StrikerPopup::choose(int id) {
    assetsManager().use(id, AssetType::STRIKER);
    playClip(Clip::StrikerShine);
    HideAnim();
}

void StrikerPopup::show() {
    for (auto& striker : strikers) striker.inUse = striker.id == chosen();
    look = AssetSight(chosen(), AssetType::STRIKER).look;
    if (auto* asset = assetsManager().GetAssetByID(chosen()); asset && !isDefaultAsset(asset->id))
        strikerName = AssetsManager::shownName(*asset);
    else
        strikerName.term("OLD");
    qualities.tellOf(chosen());
}
