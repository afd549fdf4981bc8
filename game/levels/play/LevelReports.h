#pragma once

/// What the server's statistics and the makers' logs hear of the level at a position.
namespace LevelReports {

void begun(int position);
/// Before a win is booked: until then the level may be the player's newest.
void ended(int position, bool won);
void left(int position, int shotsFired);
/// A step of a new player's first level, which only those with the long lesson report.
void firstLevel(const char* event);

} // namespace LevelReports
