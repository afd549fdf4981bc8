#pragma once

#include <string>
#include <string_view>

/// Cleans a name or a chat line before other players see it. Removes surrounding blanks, control characters,
/// invisible characters, characters that change the text direction, and stacks of accents. Characters that
/// names need in any script stay. Returns an empty text if nothing visible is left.
std::string cleanLine(std::string_view text);
