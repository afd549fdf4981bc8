#pragma once

// Functions that the home page shares with the page that replaces it while the device is offline.

/// Logs which kind of match the player has chosen on the home page. `item` is "practice", "level"...
void FireAnalytics(const char* item);
