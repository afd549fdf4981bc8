#include "levels/catalogue/LevelProgress.h"

#include "platform/PreferenceStore.h"
#include "records/ChallengeStats_Node.h"
#include "shared/services/Backend.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>
#include <numeric>

int LevelProgress::nextLevel() { return std::max(0, campaignStats().level); }

void LevelProgress::saveWin(int position, int stars) {
    auto& campaign = campaignStats();
    auto& starList = campaign.starList;
    // The player has also won all levels before `position`. Those without stored stars get one star each.
    if (int(starList.size()) <= position) starList.resize(size_t(position) + 1, 1);
    starList[size_t(position)] = std::max(starList[size_t(position)], stars);
    campaign.level = std::max(campaign.level, position + 1);
    campaign.starCollected = std::accumulate(starList.begin(), starList.end(), 0);
    StorePlayerStats();
    if (auto* record = find<StatsUpload>()) record->updateChallengeModeStats();
    // Writes to the disk immediately. Nothing moves on the board now, so the player doesn't notice the delay.
    app().preferences().flush();
}
