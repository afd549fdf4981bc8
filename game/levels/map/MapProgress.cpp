#include "levels/map/MapProgress.h"

#include "levels/catalogue/LevelManager.h"
#include "levels/catalogue/LevelProgress.h"
#include "records/ChallengeStats_Node.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

MapProgress MapProgress::now() {
    return {.blockCount = levelManager().blockCount(),
            .nextLevel = Prefs::DevModeOn ? int(levelManager().LevelList.size()) : LevelProgress::nextLevel(),
            .starList = campaignStats().starList};
}

int MapProgress::levelCount() const { return blockCount * LevelNumbers::BlockSize; }

int MapProgress::stars(int position) const {
    if (position >= nextLevel) return 0;
    return size_t(position) < starList.size() ? std::clamp(starList[size_t(position)], 1, 3) : 1;
}

int MapProgress::stars(int first, int count) const {
    int sum = 0;
    for (int position = first; position < first + count; ++position) sum += stars(position);
    return sum;
}
