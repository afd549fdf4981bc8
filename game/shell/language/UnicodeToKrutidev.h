#pragma once

#include <string>
#include <string_view>

/// Converts Hindi text for fonts of the Kruti Dev family. These fonts have Hindi letters in place of Latin
/// characters, and expect them in the order in which they are drawn.
///
/// The game's own fonts don't need this function. Use its result only with such a font.
struct UnicodeToKrutidev {
    static std::string UnicodeToKrutiDev(std::string_view unicode);
};
