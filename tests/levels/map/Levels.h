#pragma once

#include "OpenScreen.h"
#include "levels/catalogue/LevelManager.h"
#include "levels/map/LevelUI.h"
#include "records/ChallengeStats_Node.h"
#include "shared/session/PlayerStats.h"

/// Replaces the campaign by `count` levels, of which the player has won the first `reached`. The levels have
/// one to five tokens in turn. The player has won them with 3, 2, 1, 3, 2, 1 stars and so on.
inline void giveLevels(int count, int reached) {
    levelManager().loadLevels();
    std::vector<LevelObjectClass> levels(size_t(count), {.numberOfShots = 5});
    for (int position = 0; auto& level : levels) {
        for (int i = 0; i <= position % 5; ++i)
            level.coinsList.push_back({i == 2  ? "Queen"
                                       : i % 2 ? "Black"
                                               : "White",
                                       0.6f * float(i - 2), 0, 0.3f * float(i)});
        level.obstacleList = {{"obstacle_1", -1, 0, 1.2f}, {"obstacle_3", 0.5f, 0, -0.8f}};
        ++position;
    }
    levelManager().LevelList = levels;
    auto& campaign = campaignStats();
    campaign = {.level = reached};
    for (int position = 0; position < reached; ++position) campaign.starList.push_back(3 - position % 3);
}

/// Returns the level's button on the map. Null if the map hasn't created the block of levels that contains
/// the button.
inline LevelButton* levelOnMap(int position) {
    for (auto& holder : findScreen<LevelUI>()->contectView)
        for (auto& level : holder.levels)
            if (level.Index == position) return &level;
    return nullptr;
}
