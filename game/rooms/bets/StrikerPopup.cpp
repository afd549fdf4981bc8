#include "rooms/bets/StrikerPopup.h"

#include "match/striker/StrikerCatalogue.h"
#include "records/BuiltInAssets.h"
#include "rooms/bets/BetEntry.h"
#include "shared/Formatter.h"
#include "shared/services/Clips.h"
#include "shared/session/PlayerStats.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetOffer.h"

#include <algorithm>

namespace {

/// Friction is none of them: nobody would feel it.
constexpr struct {
    const char *term, *sign;
    float StrikerAttributes::*value;
} Differences[] = {{"striker_speed", "bolt", &StrikerAttributes::p},
                   {"striker_weight", "weight", &StrikerAttributes::m},
                   {"striker_bounce", "bounce", &StrikerAttributes::b},
                   {"striker_aim", "target", &StrikerAttributes::a},
                   {"striker_time", "clock", &StrikerAttributes::t}};

} // namespace

StrikerPopup::Owned::Owned(int id) : id(id) {
    look = AssetSight(id, AssetType::STRIKER).look;
    card.onClick = [id] {
        assetsManager().use(id, AssetType::STRIKER);
        playClip(Clip::StrikerShine);
    };
}

StrikerPopup::StrikerPopup(const BetRoom& bet) : PopupAnimation("StrikerPopup") {
    for (auto& difference : Differences) qualities.add(difference.term).sign = difference.sign;
    for (auto* asset : assetsManager().GetAssetsByType(AssetType::STRIKER))
        if (assetsManager().GetAssetStatus(asset->id, asset->type) >= AssetStatus::Owned)
            strikers.add(asset->id);
    more.show(strikers.size() < 2);
    fee.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", Formatter::AbbreviateNumberInit(bet.a)}});
    playBtn.onClick = [this, bet] { HideAnim([bet] { BetEntry::enter(bet); }); };
    closeBtn.onClick = [this] { ClosePopup(); };
    assetsManager().onChanged.connect(this, [this] { show(); });
    show();
}

int StrikerPopup::chosen() {
    auto* id = equippedAssets().find(equippedKey(AssetType::STRIKER));
    return id ? *id : defaultAssetOf(AssetType::STRIKER);
}

void StrikerPopup::show() {
    for (auto& striker : strikers) striker.inUse = striker.id == chosen();
    look = AssetSight(chosen(), AssetType::STRIKER).look;
    if (auto* asset = assetsManager().GetAssetByID(chosen()); asset && !isDefaultAsset(asset->id))
        strikerName = AssetsManager::shownName(*asset);
    else
        strikerName.term("OLD");
    auto catalogue = strikerCatalogue();
    auto own = Get_Striker_ById(chosen());
    for (size_t i = 0; own && i < qualities.size(); ++i) {
        auto value = Differences[i].value;
        auto [least, most] = std::ranges::minmax(catalogue, {}, value);
        float range = most.*value - least.*value;
        qualities[i].amount = range > 0 ? ((*own).*value - least.*value) / range : 0.5;
    }
}
