#include "records/UserStats_Node.h"

#include <algorithm>

void UserStats_Node::merge(const UserStats_Node& loaded) {
    bool hasBalances = loaded.multiplayerStats != MultiplayerStats_Node{};
    if (hasBalances) multiplayerStats = loaded.multiplayerStats;
    version = loaded.version;
    whatsNew = std::max(whatsNew, loaded.whatsNew);
    if (loaded.extras) extras = loaded.extras;
    if (loaded.league) league = loaded.league;
}
