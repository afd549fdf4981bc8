#include "shared/records/UserStats_Node.h"

void UserStats_Node::merge(const UserStats_Node& loaded) {
    // A part that the loaded record lacks reads as all zeros. It must not wipe what was played on this
    // device.
    if (loaded.multiplayerStats != MultiplayerStats_Node{}) multiplayerStats = loaded.multiplayerStats;
    if (loaded.soloStats != SoloStats_Node{} && (loaded.soloStats.playedCount > soloStats.playedCount ||
                                                 loaded.soloStats.total_PowerAim > soloStats.total_PowerAim))
        soloStats = loaded.soloStats;
    if (loaded.challengeStats.level > challengeStats.level) challengeStats = loaded.challengeStats;
    UserAssets = loaded.UserAssets;
    version = loaded.version;
    whatsNew = std::max(whatsNew, loaded.whatsNew);
    if (loaded.Z) Z = loaded.Z;
}
