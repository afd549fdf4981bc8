#include "shared/BetRooms.h"

#include "records/BetRoomItemList.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

namespace {

Bets table() { return readRecordText<Bets>(Prefs::GetBetData()).value_or(Bets{}); }

/// Returns the bets whose ids are in the comma-separated list `ids`.
Bets tableOf(const std::string& ids) {
    auto open = "," + ids + ",";
    auto bets = table();
    std::erase_if(bets,
                  [&](auto& bet) { return open.find("," + std::to_string(bet.id) + ",") == open.npos; });
    return bets;
}

/// Picks one of the six preferences by the match's variant and number of seats, and returns its value.
std::string textFor(const ChosenMatch& match, const Pref<std::string>& classic,
                    const Pref<std::string>& classic4, const Pref<std::string>& freestyle,
                    const Pref<std::string>& freestyle4, const Pref<std::string>& discpool,
                    const Pref<std::string>& discpool4) {
    bool four = match.IsGame2VS2();
    if (match.IsFreeStyle()) return four ? freestyle4 : freestyle;
    if (match.IsDiscPool()) return four ? discpool4 : discpool;
    return four ? classic4 : classic;
}

} // namespace

std::vector<BetRooms::City> BetRooms::cities(const ChosenMatch& match) {
    auto open = readRecordText<TextMap<std::string>>(
        textFor(match, Prefs::BetsCityActive, Prefs::BetsCityActive2VS2, Prefs::BetsCityActiveFreestyle,
                Prefs::BetsCityActiveFreestyle2VS2, Prefs::BetsCityActiveDiscpool,
                Prefs::BetsCityActiveDiscpool2VS2));
    std::vector<City> cities;
    if (!open) return cities;
    for (auto& bet : table()) {
        auto* name = open->find(std::to_string(bet.id));
        int design = name ? BetRoomItemList::GetIndexbyName(*name) : -1;
        if (design >= 0) cities.push_back({bet, design});
    }
    return cities;
}

int BetRooms::cityOf(int betId) {
    auto all = cities();
    auto it = std::ranges::find(all, betId, [](auto& city) { return city.bet.id; });
    return it == all.end() ? -1 : it->design;
}

std::optional<size_t> BetRooms::suited(const std::vector<City>& cities) {
    std::optional<size_t> best;
    for (size_t i = 0; i < cities.size(); ++i)
        if (cities[i].bet.suits(onlineStats().totalCoins) &&
            (!best || cities[i].bet.fee >= cities[*best].bet.fee))
            best = i;
    return best;
}

std::vector<BetRooms::City> BetRooms::listed() {
    std::vector<City> cities;
    for (auto& bet : tableOf(Prefs::Bets_2_Active))
        cities.push_back({bet, int(cities.size() % std::size(BetRoomItemList::BetRoomItems))});
    return cities;
}

Bets BetRooms::forFriends(const ChosenMatch& match) {
    return tableOf(textFor(match, Prefs::Bets_Private_Active, Prefs::Bets_Private_Active_2VS2,
                           Prefs::Bets_Private_Freestyle_Active, Prefs::Bets_Private_Freestyle_Active_2VS2,
                           Prefs::Bets_Private_Discpool_Active, Prefs::Bets_Private_Discpool_Active_2VS2));
}
