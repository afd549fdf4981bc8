#pragma once

#include <string>
#include <string_view>

/// A name or a line of talk that others are shown, without what could fool or hide: no blanks around it, no
/// control characters, nothing invisible or that turns the direction, and no towers of accents. What a name
/// in any script needs stays. Empty when nothing is left to be seen.
std::string cleanLine(std::string_view text);
