#include "levels/catalogue/LevelProgress.h"

#include "platform/PreferenceStore.h"
#include "records/ChallengeStats_Node.h"
#include "shared/services/Backend.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>
#include <numeric>

int LevelProgress::reached() { return std::max(0, campaignStats().level); }

void LevelProgress::bookWin(int position, int stars) {
    auto& campaign = campaignStats();
    auto& list = campaign.starList;
    // The player has also won all levels before `position`. Those without stored stars get one star each.
    if (int(list.size()) <= position) list.resize(size_t(position) + 1, 1);
    list[size_t(position)] = std::max(list[size_t(position)], stars);
    campaign.level = std::max(campaign.level, position + 1);
    campaign.starCollected = std::accumulate(list.begin(), list.end(), 0);
    StorePlayerStats();
    if (auto* record = find<StatsRecord>()) record->updateChallengeModeStats();
    // Writes to the disk immediately. Nothing moves on the board now, so the player doesn't notice the delay.
    app().preferences().flush();
}
