#pragma once

#include <string>
#include <string_view>

/// Hindi for a Unicode font that draws the signs in the order in which they stand, and has no nukta to
/// combine.
///
/// Only such a font needs this. The game's own fonts shape Unicode, and nothing else may see what comes out.
struct LanguageHandler {
    static std::string Fix_Hindi(std::string_view text);
};
