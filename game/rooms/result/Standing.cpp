#include "rooms/result/Standing.h"

#include "shared/session/PlayerStats.h"

#include <cmath>

Standing onTheWay(Standing from, Standing to, double part) {
    auto needs = XpList();
    auto needOf = [&](int level) { return needs[std::to_string(level)]; };
    int gained = to.xp - from.xp;
    for (int level = from.level + 1; level <= to.level; ++level) gained += needOf(level);
    if (part >= 1 || gained <= 0) return to;

    Standing now{from.level, from.xp + int(std::lround(gained * part))};
    while (now.level < to.level && now.xp >= needOf(now.level + 1)) now.xp -= needOf(++now.level);
    return now;
}
