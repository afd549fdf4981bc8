#pragma once

#include <string>
#include <string_view>

/// Converts Hindi text for fonts of the Kruti Dev family, which have Hindi letters in place of Latin
/// characters. The game's own fonts don't need this.
struct UnicodeToKrutidev {
    static std::string UnicodeToKrutiDev(std::string_view unicode);
};
