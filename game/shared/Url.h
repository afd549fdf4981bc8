#pragma once

#include <string>
#include <string_view>

/// Returns whether an address begins with "http://" or "https://". Check received links with this function
/// before opening them: other schemes can open a file or start a program.
inline bool isWebAddress(std::string_view address) {
    return address.starts_with("https://") || address.starts_with("http://");
}

/// Returns whether secrets may be sent to an address. The connection must be encrypted, or stay on the local
/// machine.
inline bool isSafeForSecrets(std::string_view address) {
    constexpr std::string_view Unencrypted = "http://";
    if (!address.starts_with(Unencrypted)) return address.starts_with("https://");
    address.remove_prefix(Unencrypted.size());
    auto host = address.substr(0, address.find_first_of(":/"));
    return (host == "127.0.0.1" || host == "localhost") && address.find('@') == address.npos;
}

/// Encodes a text as one component of an address. Everything except letters, digits and "-._~" is
/// percent-encoded, so that the text can't end the component or start another one.
inline std::string urlComponent(std::string_view text) {
    constexpr std::string_view unreserved =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string encoded;
    for (unsigned char c : text) {
        if (unreserved.find(char(c)) != unreserved.npos) {
            encoded += char(c);
        } else {
            encoded += '%';
            encoded += "0123456789ABCDEF"[c >> 4];
            encoded += "0123456789ABCDEF"[c & 15];
        }
    }
    return encoded;
}
