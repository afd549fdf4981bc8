#pragma once

#include "shared/prefs/HomePrefs.h"
#include "shell/home/HomeScreen.h"

/// An A/B test for the home screen. For one group of players, two buttons have swapped positions: matches
/// against the computer, and levels.
struct HomeAB {
    /// Returns `Levels` for `Practice` and vice versa if their buttons are swapped. Returns other game modes
    /// unchanged.
    static HomeMode positionOf(HomeMode mode) {
        bool areSwapped = Prefs::HomeScreenAB != "A";
        if (areSwapped && mode == HomeMode::Practice) return HomeMode::Levels;
        if (areSwapped && mode == HomeMode::Levels) return HomeMode::Practice;
        return mode;
    }
};
