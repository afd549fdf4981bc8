#pragma once

#include <vector>

/// All that the map shows of the list and the player, as it is at one moment.
struct MapProgress {
    static MapProgress now();

    int blocks = 0;
    /// The levels before it are won, those behind it locked.
    int reached = 0;
    std::vector<int> starList;

    int levels() const;
    /// 1 to 3 for a level that is won, else 0.
    int stars(int position) const;
    int stars(int first, int count) const;

    bool operator==(const MapProgress&) const = default;
};
