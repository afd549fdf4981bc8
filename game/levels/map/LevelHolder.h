#pragma once

#include "levels/map/LevelButton.h"
#include "levels/map/MapProgress.h"

/// A block of the map: 15 levels and their boss. It shows one block after another as the map moves.
class LevelHolder : public Row {
public:
    /// `choose` gets the position of a level that is pressed.
    explicit LevelHolder(const std::function<void(int)>& choose);

    /// With `onlyFirst` no level can be pressed but the very first.
    void setUp(int block, const MapProgress& progress, bool onlyFirst);

    Prop<int> index{*this, "index", -1};
    /// How many of its levels are won; -1 while the player has not come to it.
    Prop<int> won{*this, "won", -1};
    Text range{*this, "range"}, starsText{*this, "starsText"};
    List<LevelButton> levels{*this, "levels"};
};

/// "31/48": so many stars of those that `levels` can give.
inline std::string starsOf(int stars, int levels) {
    return std::to_string(stars) + "/" + std::to_string(3 * levels);
}
