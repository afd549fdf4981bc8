#pragma once

#include <string>
#include <string_view>

/// Cleans a name or a chat message before other players see it. Removes invisible characters, surrounding
/// blanks and tall stacks of accents. Returns an empty text if nothing visible is left.
std::string cleanLine(std::string_view text);
