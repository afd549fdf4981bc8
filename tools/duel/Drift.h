#pragma once

#include <string>

/// How far two builds of the game drift apart in one shot: phones round otherwise than servers do.
namespace Drift {

/// Plays so many shots of matches and writes them down, a line each.
void record(const std::string& file, int shots);
/// Plays the same shots again, in another build perhaps, and says how the boards differ.
void compare(const std::string& file);

} // namespace Drift
