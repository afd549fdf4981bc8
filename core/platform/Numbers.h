#pragma once

#include <array>
#include <charconv>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>

// These functions don't depend on the device's language. Those of the C library do: with German settings,
// they can't read "0.5".

/// Converts a whole text to a number. Returns nothing if the text has anything else in it, or if the number
/// isn't finite.
template <class T> std::optional<T> numberOf(std::string_view text) {
    T value;
    auto end = text.data() + text.size();
    auto [rest, error] = std::from_chars(text.data(), end, value);
    return error == std::errc() && rest == end && std::isfinite(value) ? std::optional(value) : std::nullopt;
}

/// Reads exactly `Count` numbers, separated by `separator`. Returns nothing if the text has anything else in
/// it.
template <class T, size_t Count>
std::optional<std::array<T, Count>> readNumbers(std::string_view text, char separator) {
    std::array<T, Count> numbers{};
    const char *at = text.data(), *end = at + text.size();
    for (size_t i = 0; i < Count; ++i) {
        if (i > 0) {
            if (at == end || *at != separator) return {};
            ++at;
        }
        auto [next, problem] = std::from_chars(at, end, numbers[i]);
        if (problem != std::errc()) return {};
        at = next;
    }
    return at == end ? std::optional(numbers) : std::nullopt;
}

/// Writes a number with up to seven significant digits, as in the records of online matches.
inline std::string numberText(float value) {
    char text[32];
    return {text, std::to_chars(text, std::end(text), value, std::chars_format::general, 7).ptr};
}
