#pragma once

#include "levels/catalogue/LevelNumbers.h"
#include "match/board/LevelObjectClass.h"
#include "platform/App.h"

/// The levels of the campaign, and which of them is chosen.
class LevelManager : public Object {
public:
    LevelManager();

    /// In the order of the campaign. It is whole at any time: a new one takes its place once it is read.
    std::vector<LevelObjectClass> LevelList;
    /// Levels beyond the last whole block aren't offered.
    int blocks() const { return int(LevelList.size()) / LevelNumbers::BlockSize; }
    /// Reads what is left of a list at once, for a scene that can't wait.
    void finishParsing();

    /// The position of the level that is shown or played.
    int& SelectedLevel;
    std::string SelectedLevelDisplay() const { return LevelNumbers::label(SelectedLevel); }
    /// The map is to open the popup of the level that comes next.
    bool IsComingFromGame = false;
    /// A level was won: the map may ask what the player thinks of the game.
    bool CanShowReviewPopup = false;

    /// Of those who came to a level, how many in a hundred have not won it; -1 where that says nothing.
    int ReturnFailedPercentage(int position) const;
};

inline LevelManager& levelManager() { return *find<LevelManager>(); }
