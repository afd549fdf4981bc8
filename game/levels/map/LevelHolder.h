#pragma once

#include "levels/map/LevelButton.h"
#include "levels/map/MapProgress.h"

/// A visible block of the map: 15 levels and their boss. When the map scrolls, the same object is reused for
/// another block.
class LevelHolder : public Row {
public:
    /// `onPress` is called with the position of the level that the player presses.
    explicit LevelHolder(const std::function<void(int)>& onPress);

    /// Fills this object with the levels of `block`. With `onlyFirst`, only the first level of the campaign
    /// can be pressed.
    void setUp(int block, const MapProgress& progress, bool onlyFirst);

    Prop<int> index{*this, "index", -1};
    /// How many levels of this block the player has won. -1 if the player hasn't reached the block yet.
    Prop<int> won{*this, "won", -1};
    Text range{*this, "range"}, starsText{*this, "starsText"};
    List<LevelButton> levels{*this, "levels"};
};

/// Returns a text such as "31/48": the stars that the player has won, and the maximum for this number of
/// levels.
inline std::string formatStars(int stars, int levels) {
    return std::to_string(stars) + "/" + std::to_string(3 * levels);
}
