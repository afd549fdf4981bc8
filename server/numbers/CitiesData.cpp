#include "server/numbers/CitiesData.h"

#include "records/BetRoomItemList.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

#include <ranges>
#include <set>

namespace {

/// If an item can be won in several cities, makes it available in all cities with a higher fee than the
/// cheapest of them. Clients label such an item "India+", for example.
void spreadAssets(ServerData& data) {
    auto fee = [&](const CityData& city) { return findBet(data.bets, city.betId)->fee; };
    for (auto& [id, asset] : data.assets->catalogue) {
        // `betRoom` lists the indexes of cities, separated by commas. An item of a single city stays there.
        if (asset.betRoom.find(',') == asset.betRoom.npos) continue;
        auto original = asset;
        for (auto& city : data.cities) {
            bool isInCheaperCity = std::ranges::any_of(data.cities, [&](auto& other) {
                return original.isFoundIn(other.cityIndex) && fee(other) < fee(city);
            });
            if (isInCheaperCity && !original.isFoundIn(city.cityIndex))
                asset.betRoom += "," + std::to_string(city.cityIndex);
        }
    }
}

} // namespace

void readBets(ServerData& data, const Json& file) {
    data.bets = readOrRefuse<Bets>(Tree::member(file, "betData"));
    require(!data.bets.empty(), "betData has no rooms");
    std::set<int> ids;
    for (auto& room : data.bets) {
        bool isNew = ids.insert(room.id).second;
        bool hasPrize = room.fee > 0 && room.rakePercent >= 0 && room.rakePercent < 100;
        bool hasTokens = room.tokensPerColour == 6 || room.tokensPerColour == 9;
        require(isNew && hasPrize && hasTokens,
                "room " + std::to_string(room.id) +
                    " is there twice, is free, keeps the whole prize, or has not 6 or 9 tokens");
    }
    data.betData = jsonText(file["betData"]); // clients get this text
}

void readCities(ServerData& data, const Json& file) {
    Bets rooms;
    std::set<int> cityIndexes, betIds;
    for (auto& city : readOrRefuse<std::vector<CityData>>(Tree::member(file, "cities"))) {
        city.cityIndex = BetRoomItemList::GetIndexbyName(city.name, data.drawableCities);
        require(city.cityIndex >= 0,
                "no game can draw \"" + city.name + "\": it has no row in BetRoomItemList");
        auto* room = findBet(data.bets, city.betId);
        require(room, city.name + " has no bet of bets.json");
        require(cityIndexes.insert(city.cityIndex).second && betIds.insert(city.betId).second,
                city.name + " is there twice, or has the bet of another city");
        require(!city.chests.empty(), city.name + " gives no chests");
        data.assets->chests[std::to_string(city.cityIndex)] = {.chestTypes = city.chests, .maxChests = 1};
        rooms.push_back(*room);
        rooms.back().name = city.name;
        rooms.back().img = int(rooms.size()); // the position in the list, from 1
        data.cities.push_back(std::move(city));
    }
    data.betDataCity = recordText(rooms); // clients get this text
    spreadAssets(data);
    for (auto& city : data.cities)
        require(std::ranges::any_of(data.assets->catalogue,
                                    [&](auto& entry) { return entry.second.isFoundIn(city.cityIndex); }),
                city.name + "'s chests have no pieces: assets.json has nothing that can be found there");
}
