#pragma once

#include "platform/App.h"

#include <string_view>

/// Data that screens of many features share while the app is running. It is never stored: after each start,
/// the fields have these values. Data that only one feature needs belongs in a struct of that feature.
struct UserPrefs {
    /// True while an online match is being prepared or played. Invitations to other matches aren't shown
    /// during this time.
    bool IsGameRunning = false;
    /// False while the connection to the database of the online match is lost.
    bool DbOnline = true;
    /// The page that the home screen opens with. 2 is the home page.
    int TabNumber = 2;

    /// Sets a field by its name, for developer tools. See `setByName`.
    bool set(std::string_view field, std::string_view value);
};

inline UserPrefs& userPrefs() { return app().singleton<UserPrefs>(); }
