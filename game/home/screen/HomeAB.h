#pragma once

#include "shared/prefs/HomePrefs.h"
#include "shell/home/HomeScreen.h"

/// An A/B test for home: one group of players sees the buttons for matches against the computer and for
/// levels swapped.
struct HomeAB {
    /// Returns the way to play whose position this one takes.
    static HomeWay placeOf(HomeWay way) {
        if (Prefs::HomeScreenAB == "A") return way;
        return way == HomeWay::Practice ? HomeWay::Levels : way == HomeWay::Levels ? HomeWay::Practice : way;
    }
};
