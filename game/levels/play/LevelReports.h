#pragma once

/// Reports starts and ends of levels to the server's statistics, the developers' log and analytics.
namespace LevelReports {

void begun(int position);
/// Reports a won or lost level. Call this before the win is saved, because the report depends on whether the
/// level was already won.
void ended(int position, bool won);
void left(int position, int shotsFired);
/// Logs an event of a new player's first level. Only players with the long tutorial (test group A) log these
/// events.
void firstLevel(const char* event);

} // namespace LevelReports
