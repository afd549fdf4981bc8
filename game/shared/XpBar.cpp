/*
 * Measures a level's experience against the entry for the next level: 120 of 300 fills 0.4.
 */
#include "shared/XpBar.h"

#include "shared/session/PlayerStats.h"

#include <algorithm>

XpBar::XpBar(int level, int xp) {
    int neededXp = XpList()[std::to_string(level + 1)];
    text = std::to_string(xp) + (neededXp > 0 ? "/" + std::to_string(neededXp) : "");
    filled = neededXp > 0 ? std::clamp(double(xp) / neededXp, 0.0, 1.0) : 1.0;
}
