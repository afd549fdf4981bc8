#pragma once

#include <string>

/// Measures how much the result of a shot differs between two builds of the app, because phones and servers
/// may round numbers differently.
namespace Drift {

/// Plays matches with this many shots in total, and writes each shot to a line of the file.
void record(const std::string& file, int shots);
/// Plays the shots of the file again, usually in another build, and prints how much the boards differ.
void compare(const std::string& file);

} // namespace Drift
