#pragma once

#include <charconv>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>

/// The number that a text is, all of it; nothing for any other text, and for one that is not finite.
template <class T> std::optional<T> numberOf(std::string_view text) {
    T value;
    auto end = text.data() + text.size();
    auto [rest, error] = std::from_chars(text.data(), end, value);
    return error == std::errc() && rest == end && std::isfinite(value) ? std::optional(value) : std::nullopt;
}

/// With seven digits, as the records of a match have it.
inline std::string numberText(float value) {
    char text[32];
    return {text, std::to_chars(text, std::end(text), value, std::chars_format::general, 7).ptr};
}
