#pragma once

class Object;

// Functions that the home page shares with the page that replaces it while the device is offline.

/// Logs which kind of match the player has chosen on the home page. `item` is "practice", "level"...
void FireAnalytics(const char* item);
/// Opens the map of the levels, and loads the levels first if necessary. If `asker` is destroyed while they
/// are loaded, the map isn't opened.
void openLevelMap(Object* asker);
