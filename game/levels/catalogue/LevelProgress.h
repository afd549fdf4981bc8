#pragma once

/// How far the player has come, as his statistics have it.
namespace LevelProgress {

/// So many levels are won, and this is the position of the next.
int reached();
/// Keeps the better of old and new stars and opens the next level, on the device and in the account. It is
/// on the disk when this returns.
void bookWin(int position, int stars);

} // namespace LevelProgress
