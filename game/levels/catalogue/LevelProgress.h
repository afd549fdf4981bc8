#pragma once

/// Reads and saves the player's progress in the campaign.
namespace LevelProgress {

/// Returns the number of levels that the player has won. This is also the position of the next level.
int reached();
/// Saves a win and unlocks the next level, on the device and in the account. If the level had more stars
/// before, it keeps them. The win is on the disk when this function returns.
void bookWin(int position, int stars);

} // namespace LevelProgress
