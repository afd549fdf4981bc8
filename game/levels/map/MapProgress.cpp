#include "levels/map/MapProgress.h"

#include "levels/catalogue/LevelManager.h"
#include "levels/catalogue/LevelProgress.h"
#include "records/ChallengeStats_Node.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

MapProgress MapProgress::now() {
    bool areAllOpen = Prefs::DevModeOn;
    return {.blockCount = levelManager().blockCount(),
            .nextLevel = areAllOpen ? int(levelManager().LevelList.size()) : LevelProgress::nextLevel(),
            .starList = campaignStats().starList};
}

int MapProgress::levelCount() const { return blockCount * LevelNumbers::BlockSize; }

int MapProgress::stars(int position) const {
    if (position >= nextLevel) return 0;
    bool isStored = size_t(position) < starList.size();
    return isStored ? std::clamp(starList[size_t(position)], 1, 3) : 1; // a win has at least one star
}

int MapProgress::stars(int first, int count) const {
    int sum = 0;
    for (int position = first; position < first + count; ++position) sum += stars(position);
    return sum;
}
