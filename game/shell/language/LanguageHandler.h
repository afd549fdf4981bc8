#pragma once

#include <string>
#include <string_view>

/// Converts Hindi text for fonts that draw characters in their stored order and can't combine a letter with a
/// nukta (a dot below it).
///
/// The game's own fonts don't need this function. Use its result only with such a font.
struct LanguageHandler {
    static std::string Fix_Hindi(std::string_view text);
};
