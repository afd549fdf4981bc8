#pragma once

#include <string>
#include <string_view>

/// A text as one part of an address: all but letters, digits and "-._~" is percent-encoded, so that it can
/// neither end the part nor start another.
inline std::string urlComponent(std::string_view text) {
    constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string encoded;
    for (unsigned char c : text) {
        if (plain.find(char(c)) != plain.npos) {
            encoded += char(c);
        } else {
            encoded += '%';
            encoded += "0123456789ABCDEF"[c >> 4];
            encoded += "0123456789ABCDEF"[c & 15];
        }
    }
    return encoded;
}
