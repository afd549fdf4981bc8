#pragma once

#include <string>
#include <string_view>

/// Whether it is one of the web. Nothing else that comes from outside is opened: another scheme may lead to a
/// file or start a program.
inline bool isWebAddress(std::string_view address) {
    return address.starts_with("https://") || address.starts_with("http://");
}

/// Whether secrets may travel there: encrypted, or within this machine.
inline bool isSafeForSecrets(std::string_view address) {
    constexpr std::string_view Clear = "http://";
    if (!address.starts_with(Clear)) return address.starts_with("https://");
    address.remove_prefix(Clear.size());
    auto host = address.substr(0, address.find_first_of(":/"));
    return (host == "127.0.0.1" || host == "localhost") && address.find('@') == address.npos;
}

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
