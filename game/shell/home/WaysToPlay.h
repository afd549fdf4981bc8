#pragma once

class Object;

// What the home page and the page that stands in for it while the device is offline both do.

/// Counts which way to play was chosen: "practice", "level"...
void FireAnalytics(const char* item);
/// Opens the map of the levels; where they have yet to be read, after that, if `asker` is still there.
void openLevelMap(Object* asker);
