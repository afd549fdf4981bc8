#pragma once

#include <algorithm>
#include <string>
#include <string_view>

// Functions for UTF-8 text that count and cut whole characters (code points).

/// Converts an ASCII letter to lower case, for names used in code. `std::tolower` isn't used, because it
/// depends on the device's language: in Turkish, it doesn't change an "I".
constexpr char lowerCase(char c) { return c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c; }

/// Returns the value of a digit. Also knows the Arabic, Indian and full-width digits that players' keyboards
/// can type. Returns -1 for other characters.
constexpr int digitOf(char32_t c) {
    for (char32_t zero : std::u32string_view(U"0٠۰०০૦௦౦೦൦０"))
        if (c >= zero && c <= zero + 9) return int(c - zero);
    return -1;
}

constexpr bool startsCharacter(char c) { return (c & 0xC0) != 0x80; }

inline int characterCount(std::string_view text) {
    return int(std::count_if(text.begin(), text.end(), startsCharacter));
}

inline std::u32string toCharacters(std::string_view text) {
    std::u32string characters;
    for (unsigned char c : text) {
        if (c < 0x80)
            characters += c;
        else if (c >= 0xC0) // the first byte of a character with four, three or two bytes
            characters += c & (c >= 0xF0 ? 0x07 : c >= 0xE0 ? 0x0F : 0x1F);
        else if (!characters.empty())
            characters.back() = characters.back() << 6 | (c & 0x3F);
    }
    return characters;
}

/// True if the character at `at` belongs to the same emoji as the characters before it. Flags, families and
/// hands with a skin colour consist of several characters.
inline bool continuesEmoji(std::u32string_view text, size_t at) {
    constexpr char32_t Joiner = 0x200D, Key = 0x20E3;
    auto isIn = [](char32_t c, char32_t first, char32_t last) { return c >= first && c <= last; };
    auto isHalfFlag = [&](char32_t c) { return isIn(c, 0x1F1E6, 0x1F1FF); };
    if (at == 0 || at >= text.size()) return false;
    auto c = text[at];
    if (isHalfFlag(c)) {
        size_t halfFlags = 0;
        while (halfFlags < at && isHalfFlag(text[at - halfFlags - 1])) ++halfFlags;
        return halfFlags % 2; // an odd number before `c`: the last of them still needs its second half
    }
    bool isVariation = isIn(c, 0xFE00, 0xFE0F), isSkinColour = isIn(c, 0x1F3FB, 0x1F3FF),
         isFlagLetter = isIn(c, 0xE0020, 0xE007F);
    return text[at - 1] == Joiner || c == Joiner || c == Key || isVariation || isSkinColour || isFlagLetter;
}

/// Returns the first `count` characters, or the whole text if it is shorter. An emoji that doesn't fit
/// completely is left out.
inline std::string_view firstCharacters(std::string_view text, int count) {
    int whole = std::max(count, 0);
    for (auto all = toCharacters(text); continuesEmoji(all, size_t(whole));) --whole;
    if (whole > 0) count = whole; // an emoji at the start is cut, so that the result isn't empty
    size_t end = 0;
    for (; end < text.size(); ++end)
        if (startsCharacter(text[end]) && count-- <= 0) break;
    return text.substr(0, end);
}

/// Returns the last `count` characters, or the whole text if it is shorter.
inline std::string_view lastCharacters(std::string_view text, int count) {
    return text.substr(firstCharacters(text, characterCount(text) - count).size());
}

inline std::string toUtf8(std::u32string_view characters) {
    std::string text;
    for (char32_t c : characters) {
        int extraBytes = c < 0x80 ? 0 : c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
        // If a character has several bytes, the first one begins with as many ones. Each further byte
        // contains six bits of the character.
        text += char(extraBytes ? (0xFF00 >> (extraBytes + 1) & 0xFF) | c >> 6 * extraBytes : c);
        while (extraBytes--) text += char(0x80 | (c >> 6 * extraBytes & 0x3F));
    }
    return text;
}
