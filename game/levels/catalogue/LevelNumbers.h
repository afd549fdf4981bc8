#pragma once

#include <string>

/// A level is known by its position in the list, from 0. Players see blocks of 15 numbered levels and a boss.
namespace LevelNumbers {

constexpr int BlockSize = 16;

constexpr bool isBoss(int position) { return (position + 1) % BlockSize == 0; }
/// What a level that is no boss is called: bosses aren't counted.
constexpr int shownNumber(int position) { return position - position / BlockSize + 1; }
/// As the makers' statistics have it: "LEVEL 17" or "BOSS LEVEL".
inline std::string label(int position) {
    return isBoss(position) ? "BOSS LEVEL" : "LEVEL " + std::to_string(shownNumber(position));
}

} // namespace LevelNumbers
