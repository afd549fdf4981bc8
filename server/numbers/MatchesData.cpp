#include "server/numbers/MatchesData.h"

#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

void readMatches(ServerData& data, const Json& file) {
    *data.matches = readOrRefuse<MatchesData>(file);
    require(data.matches->protocol == 0 || data.matches->protocol == 1, "protocol must be 0 or 1");
    // Clients show the opponents for about five seconds before they join a match.
    require(data.matches->joinSeconds > 5 && data.matches->friendsJoinSeconds > 5,
            "joinSeconds and friendsJoinSeconds must be above 5");
    // Players earn experience for the match itself, and for events such as a covered queen. The events have
    // the letters of `Decide::FireXpEvent`.
    for (auto* earned : {"win", "loss", "b", "c", "d", "e"})
        require(data.matches->xp.contains(earned) && data.matches->xp[earned] >= 0,
                std::string("xp says nothing of ") + earned);
    require(data.matches->wonCoins > 0, "wonCoins must be above 0");
}
