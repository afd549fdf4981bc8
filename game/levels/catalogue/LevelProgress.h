#pragma once

/// Reads and saves the player's progress in the campaign.
namespace LevelProgress {

/// Returns the number of levels that the player has won. This is also the position of the next level.
int nextLevel();
/// Saves a win on the device and in the account. Only the player's best result in each level is stored.
void saveWin(int position, int stars);

} // namespace LevelProgress
