#pragma once

#include <string>

/// The text and length of a bar that shows the player's progress to the next level.
struct XpBar {
    XpBar(int level, int xp);

    std::string text; ///< such as "120/300"; only the experience if there is no next level
    double filled;    ///< the filled part of the bar, from 0 to 1
};
