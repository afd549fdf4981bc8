#include "shared/XpBar.h"

#include "shared/session/PlayerStats.h"

#include <algorithm>

XpBar::XpBar(int level, int xp) {
    int need = XpList()[std::to_string(level + 1)];
    text = std::to_string(xp) + (need > 0 ? "/" + std::to_string(need) : "");
    filled = need > 0 ? std::clamp(double(xp) / need, 0.0, 1.0) : 1.0;
}
