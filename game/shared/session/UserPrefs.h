#pragma once

#include "platform/App.h"

#include <string_view>

/// State of one run of the game that screens of many features share. Fields start at these values with each
/// run and are never stored. What one feature needs is a struct of its own, reached like this one.
struct UserPrefs {
    /// A match or the search for one is on screen; popups from outside wait for its end.
    bool IsGameRunning = false;
    /// The match's database says that it is connected.
    bool DbOnline = true;
    /// Page that the home screen opens on; 2 is home.
    int TabNumber = 2;

    /// For tools: see `setByName`.
    bool set(std::string_view field, std::string_view value);
};

/// That of the running game.
inline UserPrefs& userPrefs() { return app().the<UserPrefs>(); }
