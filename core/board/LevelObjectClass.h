#pragma once

#include "platform/Record.h"

/// A token or an obstacle of a level. The height `y` is only for other programs that read the level file.
struct LevelCoinClass {
    std::string coinColor; ///< "Black", "White", "Queen", or "obstacle_1" to "obstacle_3"
    float x = 0, y = 0, z = 0;
    /// In the level file, the `z` of each token is too small by this value. The `z` of obstacles is exact.
    static constexpr float TokenShift = 0.1f;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"coinColor", &Me::coinColor}, {"x", &Me::x}, {"y", &Me::y}, {"z", &Me::z}};
};

/// A level of the campaign, as stored in the level file.
struct LevelObjectClass {
    int index = 0;
    std::string targetColor;
    int numberOfShots = 0; ///< values below 1 mean 4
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
