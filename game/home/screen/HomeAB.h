#pragma once

#include "shared/prefs/HomePrefs.h"
#include "shell/home/HomeScreen.h"

/// Two groups of players see the computer and the levels in each other's place.
struct HomeAB {
    /// The way whose place it takes.
    static HomeWay placeOf(HomeWay way) {
        if (Prefs::HomeScreenAB == "A") return way;
        return way == HomeWay::Practice ? HomeWay::Levels : way == HomeWay::Levels ? HomeWay::Practice : way;
    }
};
