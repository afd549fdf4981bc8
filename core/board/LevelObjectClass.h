#pragma once

#include "platform/Record.h"

/// Something that a level puts on the board. Height is kept for other readers of the file.
struct LevelCoinClass {
    std::string coinColor; ///< "Black", "White", "Queen", or "obstacle_1" to "obstacle_3"
    float x = 0, y = 0, z = 0;
    /// A token lies so much farther up the board than its `z` says; an obstacle doesn't.
    static constexpr float TokenShift = 0.1f;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"coinColor", &Me::coinColor}, {"x", &Me::x}, {"y", &Me::y}, {"z", &Me::z}};
};

/// A level of the campaign, as the level file has it.
struct LevelObjectClass {
    int index = 0;
    std::string targetColor;
    int numberOfShots = 0; ///< fewer than 1 means 4
    int timeInSeconds = 0;
    std::vector<LevelCoinClass> coinsList, obstacleList;

    template <class Me>
    static inline const Field<Me> fields[] = {{"index", &Me::index},
                                              {"targetColor", &Me::targetColor},
                                              {"numberOfShots", &Me::numberOfShots},
                                              {"timeInSeconds", &Me::timeInSeconds},
                                              {"coinsList", &Me::coinsList},
                                              {"obstacleList", &Me::obstacleList}};
};
