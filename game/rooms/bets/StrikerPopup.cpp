#include "rooms/bets/StrikerPopup.h"

#include "records/BuiltInAssets.h"
#include "shared/services/Clips.h"
#include "shared/session/PlayerStats.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetOffer.h"

StrikerPopup::OwnedStriker::OwnedStriker(int id) : id(id) {
    look = AssetImages(id, AssetType::STRIKER).look;
    qualities.showFor(id);
}

StrikerPopup::StrikerPopup() : PopupAnimation("StrikerPopup") {
    closeBtn.onClick = [this] { ClosePopup(); };
    assetsManager().onChanged.connect(this, [this] { refresh(); });
    refresh();
}

int StrikerPopup::equippedStriker() {
    auto* id = equippedAssets().find(equippedKey(AssetType::STRIKER));
    return id ? *id : defaultAssetOf(AssetType::STRIKER);
}

void StrikerPopup::equip(int id) {
    assetsManager().equip(id, AssetType::STRIKER);
    playClip(Clip::StrikerShine);
    HideAnim();
}

void StrikerPopup::refresh() {
    std::vector<int> ownedIds;
    for (auto* asset : assetsManager().GetAssetsByType(AssetType::STRIKER))
        if (assetsManager().GetAssetStatus(asset->id, asset->type) >= AssetStatus::Owned)
            ownedIds.push_back(asset->id);
    // On a slow connection, the player's strikers can arrive while the popup is open.
    if (strikers.size() != ownedIds.size()) {
        strikers.clear();
        for (int id : ownedIds) strikers.add(id).card.onClick = [this, id] { equip(id); };
    }
    bool hasOnlyDefault = strikers.size() < 2;
    more.show(hasOnlyDefault);
    for (auto& striker : strikers) striker.inUse = striker.id == equippedStriker();
    look = AssetImages(equippedStriker(), AssetType::STRIKER).look;
    if (auto* asset = assetsManager().GetAssetByID(equippedStriker()); asset && !isDefaultAsset(asset->id))
        strikerName = AssetsManager::displayName(*asset);
    else
        strikerName.term("OLD"); // the players read "Classic"
    qualities.showFor(equippedStriker());
}
