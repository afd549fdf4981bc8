#include "records/UserStats_Node.h"

#include <numeric>

namespace {

/// Who is behind may still have done better at an old level.
void takeBetterStars(ChallengeStats_Node& campaign, const std::vector<int>& others) {
    auto best = campaign.starList;
    best.resize(std::max(best.size(), others.size()));
    for (size_t i = 0; i < others.size(); ++i) best[i] = std::max(best[i], others[i]);
    if (best == campaign.starList) return;
    campaign.starCollected = std::accumulate(best.begin(), best.end(), 0);
    campaign.starList = std::move(best);
}

} // namespace

void UserStats_Node::merge(const UserStats_Node& loaded) {
    // A part that the loaded record lacks reads as all zeros. It must not wipe what was played on this
    // device.
    if (loaded.multiplayerStats != MultiplayerStats_Node{}) multiplayerStats = loaded.multiplayerStats;
    if (loaded.soloStats != SoloStats_Node{} && (loaded.soloStats.playedCount > soloStats.playedCount ||
                                                 loaded.soloStats.total_PowerAim > soloStats.total_PowerAim))
        soloStats = loaded.soloStats;
    auto behind = loaded.challengeStats;
    if (behind.level > challengeStats.level) std::swap(challengeStats, behind);
    takeBetterStars(challengeStats, behind.starList);
    UserAssets = loaded.UserAssets;
    version = loaded.version;
    whatsNew = std::max(whatsNew, loaded.whatsNew);
    if (loaded.Z) Z = loaded.Z;
}
