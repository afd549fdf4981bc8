#include "server/numbers/LeaguesData.h"

#include "server/numbers/Check.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"

#include <set>

void readLeagues(ServerData& data, const Json& file) {
    auto& own = *data.leagues = readOrRefuse<LeaguesData>(file);
    require(own.preparingMinutes > 0 && own.keptWeeks > 0, "a week needs time for its result");
    require(own.tiers.size() == LeagueGemConfig::Tiers, "there are six tiers");
    for (auto& tier : own.tiers)
        require(tier.cities.size() == 2 && data.findCity(tier.cities[0]) && data.findCity(tier.cities[1]) &&
                    tier.wins.size() == 2 && tier.wins[0] > 0 && tier.wins[1] >= tier.wins[0],
                "a tier needs two cities, and the wins of the weakest and of the strongest");
    // With fewer automatic players, a person would meet the same ones in two consecutive weeks.
    require(own.rivals.size() >= 2 * own.GroupSize, "there are too few rivals");
    std::set<std::string> names;
    for (auto& person : own.rivals)
        require(names.insert(person.name).second, person.name + " is there twice");
    auto& config = data.configured->League_config_data;
    require(config.promotedPercent > 0 && config.relegatedPercent > 0 &&
                config.promotedPercent + config.stayingPercent + config.relegatedPercent == 100,
            "the configuration's League_config_data leaves out some of a group");
}
