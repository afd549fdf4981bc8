#include "rewards/chests/ChestCities.h"

#include "platform/Numbers.h"
#include "platform/Scenes.h"
#include "records/BetRoomItemList.h"
#include "rewards/chests/ChestSlots.h"
#include "shared/BetRooms.h"
#include "shared/GameTerms.h"
#include "shared/services/Toasts.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetsPopup.h"

#include <map>

namespace {

constexpr size_t MostFinds = 5;

/// Returns the items in this city's chests that the player can't buy yet. Partly collected items come first,
/// then a mix of strikers, avatars and other types.
std::vector<const AssetConfig*> findsIn(int city) {
    std::multimap<double, const AssetConfig*> finds;
    for (auto type : AssetTypes) {
        int ofKind = 0;
        for (auto* asset : assetsManager().GetAssetsByType(type))
            if (asset->isFoundIn(city) &&
                assetsManager().GetAssetStatus(asset->id, type) < AssetStatus::ForSale)
                finds.emplace(asset->ownedPieces > 0 ? -double(asset->ownedPieces) / asset->pieces : ofKind++,
                              asset);
    }
    std::vector<const AssetConfig*> sorted;
    for (auto& [rank, asset] : finds) sorted.push_back(asset);
    return sorted;
}

} // namespace

std::string cityTerm(const std::string& place) {
    auto* city = BetRoomItemList::at(numberOf<int>(place).value_or(-1));
    return city ? city->GetCityTerm() : "";
}

// --- Items that may be in a chest

ChestFind::ChestFind() {
    range.hide();
    card.onClick = [this] {
        if (look->empty()) return showToast("Update_App_To_Use_Asset");
        app().scenes().root()->make<AssetsPopup>(id, type, AssetOffer::Place::Store);
    };
}

void ChestFind::Init(const AssetConfig& asset) {
    id = asset.id;
    type = asset.type;
    AssetSight sight(id, type);
    look = sight.look;
    portrait = sight.portrait;
    category = asset.category;
    pieces = std::to_string(asset.ownedPieces) + "/" + std::to_string(asset.pieces);
    collected = asset.pieces > 0 ? std::min(1.0, double(asset.ownedPieces) / asset.pieces) : 0;
}

// --- The cities

ChestCities::City::City(int design) {
    city = design;
    name.term(BetRoomItemList::BetRoomItems[design].GetCityTerm());
}

ChestCities::ChestCities(Node& page) : Group(page, "chestCities") {
    for (int design = 0; design < int(std::size(BetRoomItemList::BetRoomItems)); ++design)
        cities.add(design).button.onClick = [this, design] { choose(design); };
    for (size_t i = 0; i < MostFinds; ++i) finds.add();
    assetsManager().onChanged.connect(this, [this] { refresh(); });
}

/// If no city is selected yet, selects the one with the highest entry fee that the player can easily afford.
void ChestCities::enabled() {
    if (chosen < 0) {
        auto rooms = BetRooms::cities();
        auto suited = BetRooms::suited(rooms);
        chosen = suited ? rooms[*suited].design : 0;
    }
    refresh();
}

void ChestCities::choose(int design) {
    chosen = design;
    refresh();
}

void ChestCities::refresh() {
    if (!isAwake()) return;
    for (auto& row : cities) {
        auto* won = assetsManager().BetCityData.find(std::to_string(row.city.get()));
        row.show(won && won->u > 0);
        row.chosen = row.city == chosen;
        if (!won) continue;
        row.chestType = won->c.substr(0, won->c.find(','));
        row.chestName.term(chestTerm(row.chestType.get()));
    }
    auto found = findsIn(chosen);
    for (size_t i = 0; i < finds.size(); ++i) {
        finds[i].show(i < found.size());
        if (i < found.size()) finds[i].Init(*found[i]);
    }
    allFound.show(found.empty());
}
