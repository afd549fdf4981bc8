#pragma once

#include "levels/catalogue/LevelNumbers.h"
#include "levels/catalogue/LevelReader.h"
#include "levels/catalogue/LevelStatistics.h"
#include "platform/App.h"

/// Holds the levels of the campaign, and the level that the player has selected.
class LevelManager : public Object {
public:
    LevelManager();

    /// The levels in the order of the campaign. The list never changes while the map or a level is open.
    std::vector<LevelObjectClass> LevelList;
    /// The number of complete blocks of 16 levels. Levels after the last complete block aren't offered.
    int blockCount() const { return int(LevelList.size()) / LevelNumbers::BlockSize; }
    /// Fills `LevelList`. The game does this in its first frame. Further calls do nothing.
    void loadLevels();

    /// The position of the selected level in `LevelList`. The map opens at this level.
    int SelectedLevel = 0;
    /// True after the player has pressed "Next" on a level's result screen. The map must then open the popup
    /// of the next level.
    bool IsComingFromGame = false;
    /// True after a win: the map can then ask the player to rate the game.
    bool CanShowReviewPopup = false;

    /// Returns the percentage of players who failed this level. -1 if it is unknown or 0.
    int ReturnFailedPercentage(int position) const { return statistics.ReturnFailedPercentage(position); }

    /// Starts to receive new level files, the player's progress and the level statistics from the server.
    void listenToServer();

private:
    void started() override { loadLevels(); }
    /// Uses the levels of a file. Returns false and changes nothing if the file is missing or invalid.
    bool useLevels(const std::string& text);
    void downloadFileFromServer(int version);
    Routine installDownload(int version, std::string text);

    LevelStatistics statistics{*this};
    bool isLoaded = false;
};

inline LevelManager& levelManager() { return *find<LevelManager>(); }
