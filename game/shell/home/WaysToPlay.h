#pragma once

class Object;

// Functions that the home page shares with the page that replaces it while the device is offline.

/// Logs which kind of match the player has chosen on the home page. `item` is "practice", "level"...
void FireAnalytics(const char* item);
/// Opens the map of the levels. If the levels aren't loaded yet, loads them first, and opens the map only if
/// `asker` still exists.
void openLevelMap(Object* asker);
