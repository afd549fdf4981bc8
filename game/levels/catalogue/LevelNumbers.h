#pragma once

#include <string>

/// Functions for the numbers of levels. The code identifies a level by its position in the list, from 0.
/// Players see blocks of 15 numbered levels and a boss level.
namespace LevelNumbers {

constexpr int BlockSize = 16;

constexpr bool isBoss(int position) { return (position + 1) % BlockSize == 0; }
/// Returns the number that players see for a normal level. Boss levels have no number and aren't counted.
constexpr int shownNumber(int position) { return position - position / BlockSize + 1; }
/// Returns the level's name for analytics: "LEVEL 17" or "BOSS LEVEL".
inline std::string label(int position) {
    return isBoss(position) ? "BOSS LEVEL" : "LEVEL " + std::to_string(shownNumber(position));
}

} // namespace LevelNumbers
