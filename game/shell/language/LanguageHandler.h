#pragma once

#include <string>
#include <string_view>

/// Converts Hindi text for simple fonts, which can't reorder characters or combine a letter with the dot
/// below it. The game's own fonts need the original text.
struct LanguageHandler {
    static std::string Fix_Hindi(std::string_view text);
};
