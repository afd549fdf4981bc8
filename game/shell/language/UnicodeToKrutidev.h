#pragma once

#include <string>
#include <string_view>

/// Hindi for a font of the Kruti Dev family, whose letters sit on Latin codes in the order they are drawn.
///
/// Only such a font needs this. The game's own fonts shape Unicode, and nothing else may see what comes out.
struct UnicodeToKrutidev {
    static std::string UnicodeToKrutiDev(std::string_view unicode);
};
