#pragma once

/// Reports starts and ends of levels to the server's statistics, the developers' log and analytics.
namespace LevelReports {

void reportStart(int position);
/// Reports a won or lost level. Call this before the win is saved, because the report depends on whether the
/// level was already won.
void reportEnd(int position, bool won);
void reportExit(int position, int shotsFired);
/// Logs an event of a new player's first level. Only players with the long tutorial (test group A) log these
/// events.
void logFirstLevelEvent(const char* event);

} // namespace LevelReports
