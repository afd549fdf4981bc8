#pragma once

#include "levels/catalogue/LevelNumbers.h"
#include "levels/catalogue/LevelReader.h"
#include "levels/catalogue/LevelStatistics.h"
#include "platform/App.h"

/// The levels of the campaign, and where the player is among them.
class LevelManager : public Object {
public:
    LevelManager();

    /// In the order of the campaign. It is whole at any time: a new one takes its place once it is read,
    /// but never while the map or a level is open.
    std::vector<LevelObjectClass> LevelList;
    /// Levels beyond the last whole block aren't offered.
    int blocks() const { return int(LevelList.size()) / LevelNumbers::BlockSize; }
    /// The start's list is still being read, a slice in each frame.
    bool parsing() const { return !isParsed; }
    /// Reads what is left of it at once, for a scene that can't wait.
    void finishParsing();

    /// The position of the level that he has opened last, on the map or to play: the map shows it when he
    /// comes back.
    int SelectedLevel = 0;
    /// The map is to open the popup of the level that comes next.
    bool IsComingFromGame = false;
    /// A level was won: the map may ask what the player thinks of the game.
    bool CanShowReviewPopup = false;

    /// Of those who came to a level, how many in a hundred have not won it; -1 where that says nothing.
    int ReturnFailedPercentage(int position) const { return statistics.ReturnFailedPercentage(position); }

    /// From now on it hears of newer level files, of the statistics and of the player's account.
    void followBackend();

private:
    /// In the order in which they are tried.
    enum Source { Cached, Downloaded, BuiltIn };

    void frame() override;
    void ParseLevelsData();
    void refuseSource();
    void downloadFileFromServer(int version);
    Routine takeDownload(int version, std::string text);

    LevelStatistics statistics{*this};
    Source source = Cached;
    std::optional<LevelReader> reader;
    bool isParsed = false;
};

inline LevelManager& levelManager() { return *find<LevelManager>(); }
