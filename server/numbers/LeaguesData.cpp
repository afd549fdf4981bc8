#include "server/numbers/LeaguesData.h"

#include "server/numbers/Check.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"

#include <set>

void readLeagues(ServerData& data, const Json& file) {
    auto& settings = *data.leagues = readOrRefuse<LeaguesData>(file);
    require(settings.preparingMinutes > 0 && settings.keptWeeks > 0, "a week needs time for its result");
    require(settings.tiers.size() == LeagueGemConfig::Tiers, "there are six tiers");
    // The automatic players of a tier, the `rivals`, win matches in these cities.
    for (auto& tier : settings.tiers)
        require(tier.cities.size() == 2 && data.findCity(tier.cities[0]) && data.findCity(tier.cities[1]) &&
                    tier.winsPerDay.size() == 2 && tier.winsPerDay[0] > 0 &&
                    tier.winsPerDay[1] >= tier.winsPerDay[0],
                "a tier needs two cities, and the wins of the weakest and of the strongest");
    // With fewer automatic players, a person would meet the same ones in two consecutive weeks.
    require(settings.rivals.size() >= 2 * settings.GroupSize, "there are too few rivals");
    std::set<std::string> names;
    for (auto& person : settings.rivals)
        require(names.insert(person.name).second, person.name + " is there twice");
    auto& config = data.configured->League_config_data;
    require(config.promotedPercent > 0 && config.relegatedPercent > 0 &&
                config.promotedPercent + config.stayingPercent + config.relegatedPercent == 100,
            "the configuration's League_config_data leaves out some of a group");
}
