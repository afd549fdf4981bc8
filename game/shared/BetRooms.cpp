#include "shared/BetRooms.h"

#include "records/BetRoomItemList.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

namespace {

Bets allBets() { return readRecordText<Bets>(Prefs::GetBetData()).value_or(Bets{}); }

/// Returns the bets whose ids are in the comma-separated list `ids`.
Bets betsWithIds(const std::string& ids) {
    auto idList = "," + ids + ",";
    auto bets = allBets();
    std::erase_if(bets,
                  [&](auto& bet) { return idList.find("," + std::to_string(bet.id) + ",") == idList.npos; });
    return bets;
}

/// Picks one of the six preferences by the match's variant and number of seats, and returns its value.
std::string preferenceFor(const ChosenMatch& match, const Pref<std::string>& classic,
                          const Pref<std::string>& classic4, const Pref<std::string>& freestyle,
                          const Pref<std::string>& freestyle4, const Pref<std::string>& discpool,
                          const Pref<std::string>& discpool4) {
    bool hasFourSeats = match.IsGame2VS2();
    if (match.IsFreeStyle()) return hasFourSeats ? freestyle4 : freestyle;
    if (match.IsDiscPool()) return hasFourSeats ? discpool4 : discpool;
    return hasFourSeats ? classic4 : classic;
}

} // namespace

/// Returns the cities in which this kind of match can be played. Each city has a bet with its own entry fee.
std::vector<BetRooms::City> BetRooms::cities(const ChosenMatch& match) {
    // The names of the active cities, by the id of their bet.
    auto cityNames = readRecordText<TextMap<std::string>>(
        preferenceFor(match, Prefs::BetsCityActive, Prefs::BetsCityActive2VS2, Prefs::BetsCityActiveFreestyle,
                      Prefs::BetsCityActiveFreestyle2VS2, Prefs::BetsCityActiveDiscpool,
                      Prefs::BetsCityActiveDiscpool2VS2));
    std::vector<City> cities;
    if (!cityNames) return cities;
    for (auto& bet : allBets()) {
        auto* name = cityNames->find(std::to_string(bet.id));
        int cityIndex = name ? BetRoomItemList::GetIndexbyName(*name) : -1;
        if (cityIndex >= 0) cities.push_back({bet, cityIndex});
    }
    return cities;
}

int BetRooms::cityOf(int betId) {
    auto allCities = cities();
    auto it = std::ranges::find(allCities, betId, [](auto& city) { return city.bet.id; });
    return it == allCities.end() ? -1 : it->cityIndex;
}

std::optional<size_t> BetRooms::suggestedCity(const std::vector<City>& cities) {
    std::optional<size_t> best;
    for (size_t i = 0; i < cities.size(); ++i)
        if (cities[i].bet.suits(onlineStats().totalCoins) &&
            (!best || cities[i].bet.fee >= cities[*best].bet.fee))
            best = i;
    return best;
}

std::vector<BetRooms::City> BetRooms::forOlderScreen() {
    std::vector<City> cities;
    for (auto& bet : betsWithIds(Prefs::Bets_2_Active))
        cities.push_back({bet, int(cities.size() % std::size(BetRoomItemList::BetRoomItems))});
    return cities;
}

Bets BetRooms::forFriends(const ChosenMatch& match) {
    return betsWithIds(
        preferenceFor(match, Prefs::Bets_Private_Active, Prefs::Bets_Private_Active_2VS2,
                      Prefs::Bets_Private_Freestyle_Active, Prefs::Bets_Private_Freestyle_Active_2VS2,
                      Prefs::Bets_Private_Discpool_Active, Prefs::Bets_Private_Discpool_Active_2VS2));
}
