#pragma once

#include <algorithm>
#include <string>
#include <string_view>

// UTF-8 text by its characters (code points): lengths, cuts that never go through one, and the characters
// themselves.

/// Of the letters that names in code are made of. That of the C library goes by the device's language, and
/// leaves a Turkish "I" as it is.
constexpr char lowerCase(char c) { return c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c; }

/// The digit that a character is on a keyboard of any of the game's languages; -1 for all others.
constexpr int digitOf(char32_t c) {
    for (char32_t zero : std::u32string_view(U"0٠۰०০૦௦౦೦൦０"))
        if (c >= zero && c <= zero + 9) return int(c - zero);
    return -1;
}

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

inline std::u32string toCharacters(std::string_view text) {
    std::u32string characters;
    for (unsigned char c : text) {
        if (c < 0x80)
            characters += c;
        else if (c >= 0xC0)
            characters += c & (c >= 0xF0 ? 0x07 : c >= 0xE0 ? 0x0F : 0x1F);
        else if (!characters.empty())
            characters.back() = characters.back() << 6 | (c & 0x3F);
    }
    return characters;
}

inline std::string toUtf8(std::u32string_view characters) {
    std::string text;
    for (char32_t c : characters) {
        int more = c < 0x80 ? 0 : c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
        text += char(more ? (0xFF00 >> (more + 1) & 0xFF) | c >> 6 * more : c);
        while (more--) text += char(0x80 | (c >> 6 * more & 0x3F));
    }
    return text;
}
