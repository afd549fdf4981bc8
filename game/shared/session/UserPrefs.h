#pragma once

#include "platform/App.h"

#include <string_view>

/// State of one run of the game that screens of many features share. The fields start with these values in
/// each run and are never stored. State that only one feature needs belongs in a struct of that feature.
struct UserPrefs {
    /// True while a match or the search for an opponent is on screen. Popups from other features wait until
    /// it ends.
    bool IsGameRunning = false;
    /// True while the connection to the match's database is up.
    bool DbOnline = true;
    /// The page that the home screen opens with. 2 is the home page.
    int TabNumber = 2;

    /// Sets a field by its name, for developer tools. See `setByName`.
    bool set(std::string_view field, std::string_view value);
};

/// Returns the `UserPrefs` of the running game.
inline UserPrefs& userPrefs() { return app().the<UserPrefs>(); }
