#pragma once

#include <string>

/// Where the texts of level files lie. One that isn't there reads as empty.
///
/// A downloaded file lies under the number of its version, and `Prefs::FileVersion` says which one counts:
/// so no name from outside reaches the disk, and the old file stays until the new one has taken its place.
namespace LevelFiles {

std::string builtIn();
/// None where the game's own levels are as new.
std::string downloaded();
/// Makes it the downloaded file. Where it can't be written all stays as it was.
void keep(int version, const std::string& text);
/// Removes earlier versions, and what a game has left that was ended while it wrote.
void tidy();

} // namespace LevelFiles
