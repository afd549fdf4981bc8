/*
 * Loads the campaign's levels from a JSON asset and shares the chosen position, which is a
 * reference into the user's preferences, so writing it changes them directly.
 */
#include "levels/catalogue/LevelManager.h"

#include "shared/session/UserPrefs.h"

#include <fstream>
#include <sstream>

LevelManager::LevelManager() : SelectedLevel(userPrefs().SelectedLevel) { provide<LevelManager>(*this); }

void LevelManager::finishParsing() {
    if (!LevelList.empty()) return;
    std::stringstream text;
    text << std::ifstream(app().options().assets + "/levels/levelFile.json").rdbuf();
    // An unreadable file leaves the list empty, so the next call tries again.
    if (auto levels = readRecordText<std::vector<LevelObjectClass>>(text.str())) LevelList = *levels;
}

int LevelManager::ReturnFailedPercentage(int) const { return -1; }
