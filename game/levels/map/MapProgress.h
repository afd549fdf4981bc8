#pragma once

#include <vector>

/// A copy of the values that the map shows: the length of the level list and the player's progress.
struct MapProgress {
    static MapProgress now();

    int blockCount = 0;
    /// The position of the next level to win. Earlier levels are won, later levels are locked.
    int nextLevel = 0;
    std::vector<int> starList;

    int levelCount() const;
    /// Returns the stars of the level at `position`: 1 to 3 if the player has won it, otherwise 0.
    int stars(int position) const;
    int stars(int first, int count) const;

    bool operator==(const MapProgress&) const = default;
};
