#pragma once

#include "board/LevelObjectClass.h"

/// Reads the text of a level file.
///
/// If one level can't be played, the whole file is rejected. Leaving out this level would change the numbers
/// of all later levels.
Reading<std::vector<LevelObjectClass>> readLevels(std::string_view text);
