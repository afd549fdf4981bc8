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
    // A level that was passed without a record of it has the one star that every win gives.
    if (int(list.size()) <= position) list.resize(size_t(position) + 1, 1);
    list[size_t(position)] = std::max(list[size_t(position)], stars);
    campaign.level = std::max(campaign.level, position + 1);
    // By the sum, a device that has only bettered old levels is seen to be ahead of the account.
    campaign.starCollected = std::accumulate(list.begin(), list.end(), 0);
    StorePlayerStats();
    if (auto* record = find<StatsRecord>()) record->updateChallengeModeStats();
    // The board rests, so nobody sees this frame wait for the disk.
    app().preferences().flush();
}
