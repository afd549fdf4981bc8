#pragma once

#include <array>
#include <charconv>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>

// Those of the C library go by the device's language: in a German one, 0.5 is no number.

/// The number that a text is, all of it; nothing for any other text, and for one that is not finite.
template <class T> std::optional<T> numberOf(std::string_view text) {
    T value;
    auto end = text.data() + text.size();
    auto [rest, error] = std::from_chars(text.data(), end, value);
    return error == std::errc() && rest == end && std::isfinite(value) ? std::optional(value) : std::nullopt;
}

/// The numbers between the marks, if there are just so many, and nothing else.
template <class T, size_t Count>
std::optional<std::array<T, Count>> readNumbers(std::string_view text, char mark) {
    std::array<T, Count> numbers{};
    const char *at = text.data(), *end = at + text.size();
    for (size_t i = 0; i < Count; ++i) {
        if (i > 0 && (at == end || *at++ != mark)) return {};
        auto [next, problem] = std::from_chars(at, end, numbers[i]);
        if (problem != std::errc()) return {};
        at = next;
    }
    return at == end ? std::optional(numbers) : std::nullopt;
}

/// With seven digits, as the records of a match have it.
inline std::string numberText(float value) {
    char text[32];
    return {text, std::to_chars(text, std::end(text), value, std::chars_format::general, 7).ptr};
}
