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

constexpr size_t MaxChestItems = 5;

/// Returns the items in this city's chests that the player can't buy yet. Partly collected items come first,
/// then a mix of strikers, avatars and other types.
std::vector<const AssetConfig*> collectibleItems(int city) {
    std::multimap<double, const AssetConfig*> rankedItems;
    for (auto type : AssetTypes) {
        int indexInType = 0;
        for (auto* asset : assetsManager().GetAssetsByType(type)) {
            if (!asset->isFoundIn(city)) continue;
            bool hasAllPieces = assetsManager().GetAssetStatus(asset->id, type) >= AssetStatus::ForSale;
            if (hasAllPieces) continue;
            // Partly collected items have negative ranks. The others are numbered separately for each type,
            // which mixes the types.
            bool isStarted = asset->ownedPieces > 0;
            double rank = isStarted ? -double(asset->ownedPieces) / asset->pieces : indexInType++;
            rankedItems.emplace(rank, asset);
        }
    }
    std::vector<const AssetConfig*> sorted;
    for (auto& [rank, asset] : rankedItems) sorted.push_back(asset);
    return sorted;
}

} // namespace

std::string cityTerm(const std::string& cityIndex) {
    auto* city = BetRoomItemList::at(numberOf<int>(cityIndex).value_or(-1));
    return city ? city->GetCityTerm() : "";
}

// --- Items that may be in a chest

ChestFind::ChestFind() {
    range.hide();
    card.onClick = [this] {
        if (look->empty()) return showToast("Update_App_To_Use_Asset"); // this version has no picture of it
        app().scenes().root()->make<AssetsPopup>(id, type, AssetOffer::Seller::Store);
    };
}

void ChestFind::Init(const AssetConfig& asset) {
    id = asset.id;
    type = asset.type;
    AssetImages images(id, type);
    look = images.look;
    portrait = images.portrait; // the picture inside a frame
    category = asset.category;
    pieces = std::to_string(asset.ownedPieces) + "/" + std::to_string(asset.pieces);
    collected = asset.pieces > 0 ? std::min(1.0, double(asset.ownedPieces) / asset.pieces) : 0;
}

// --- The cities

ChestCities::City::City(int cityIndex) {
    city = cityIndex;
    name.term(BetRoomItemList::BetRoomItems[cityIndex].GetCityTerm());
}

ChestCities::ChestCities(Node& page) : Group(page, "chestCities") {
    for (int cityIndex = 0; cityIndex < int(std::size(BetRoomItemList::BetRoomItems)); ++cityIndex)
        cities.add(cityIndex).button.onClick = [this, cityIndex] { selectCity(cityIndex); };
    for (size_t i = 0; i < MaxChestItems; ++i) finds.add();
    assetsManager().onChanged.connect(this, [this] { refresh(); });
}

/// If no city is selected yet, selects the one with the highest entry fee that the player can easily afford.
void ChestCities::enabled() {
    if (selectedCity < 0) {
        auto rooms = BetRooms::cities();
        auto suited = BetRooms::suggestedCity(rooms);
        selectedCity = suited ? rooms[*suited].cityIndex : 0;
    }
    refresh();
}

void ChestCities::selectCity(int cityIndex) {
    selectedCity = cityIndex;
    refresh();
}

void ChestCities::refresh() {
    // While the page isn't visible, nothing is updated. `enabled` calls this function when the page opens.
    if (!isAwake()) return;
    for (auto& row : cities) {
        auto* cityData = assetsManager().BetCityData.find(std::to_string(row.city.get()));
        row.show(cityData && cityData->maxChests > 0);
        row.chosen = row.city == selectedCity;
        if (!cityData) continue;
        // A city can have several kinds of chests, such as "m,gm". The row shows only the first.
        auto firstType = cityData->chestTypes.substr(0, cityData->chestTypes.find(','));
        row.chestType = firstType;
        row.chestName.term(chestTerm(row.chestType.get()));
    }
    auto items = collectibleItems(selectedCity);
    for (size_t i = 0; i < finds.size(); ++i) {
        finds[i].show(i < items.size());
        if (i < items.size()) finds[i].Init(*items[i]);
    }
    bool areItemsKnown = !assetsManager().BetCityData.empty(); // the server has sent the cities' items
    allFound.show(items.empty() && areItemsKnown);
}
