#pragma once

#include <string>

/// How far a player is on the way to the next level, as bars show it.
struct XpBar {
    XpBar(int level, int xp);

    std::string text; ///< "120/300"; the experience alone where no level follows
    double filled;    ///< 0 to 1
};
