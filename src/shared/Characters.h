#pragma once

#include <algorithm>
#include <string_view>

// Lengths and cuts of UTF-8 text, counted in characters (code points), never inside one.

constexpr bool startsCharacter(char c) { return (c & 0xC0) != 0x80; }

inline int characterCount(std::string_view text) {
    return int(std::count_if(text.begin(), text.end(), startsCharacter));
}

/// The first `count` characters, or the whole text when it has no more.
inline std::string_view firstCharacters(std::string_view text, int count) {
    size_t end = 0;
    for (; end < text.size(); ++end)
        if (startsCharacter(text[end]) && count-- <= 0) break;
    return text.substr(0, end);
}

/// The last `count` characters, or the whole text when it has no more.
inline std::string_view lastCharacters(std::string_view text, int count) {
    return text.substr(firstCharacters(text, characterCount(text) - count).size());
}
