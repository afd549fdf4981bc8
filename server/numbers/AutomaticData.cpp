#include "server/numbers/AutomaticData.h"

#include "records/GameTypes.h"
#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

void readAutomatic(ServerData& data, const Json& file) {
    auto& settings = *data.automatic = readOrRefuse<AutomaticData>(file);
    require(settings.leastWait >= 0 && settings.mostWait >= settings.leastWait,
            "mostWait must be leastWait or more");
    for (int tier = int(AITier::OLD); tier <= int(AITier::HARD); ++tier)
        require(std::ranges::count(settings.players, tier, &AutomaticData::Player::tier) >= 3,
                "three players of each tier from 1 to 4 are needed, for a match of four");
}
