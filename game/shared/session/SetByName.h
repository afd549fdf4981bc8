#pragma once

#include "records/GameTypes.h"

#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

/// Converts a text to `T`, which can be a number, `bool`, `std::string` or an enum. Returns nothing if the
/// text is invalid.
template <class T> std::optional<T> valueOfText(std::string_view text) {
    if constexpr (std::is_same_v<T, std::string>) {
        return std::string(text);
    } else if constexpr (std::is_same_v<T, bool>) {
        return text == "true" ? std::optional(true) : text == "false" ? std::optional(false) : std::nullopt;
    } else if constexpr (std::is_enum_v<T>) {
        return valueOf<T>(text);
    } else {
        T number;
        auto end = text.data() + text.size();
        auto [rest, error] = std::from_chars(text.data(), end, number);
        return error == std::errc() && rest == end ? std::optional(number) : std::nullopt;
    }
}

/// Sets a member of an object from a text, for developer tools. `members` are pairs of a name and a member
/// pointer. Returns false and changes nothing if the name is unknown or the value is invalid.
template <class Me, class... Pairs>
bool setByName(Me& me, std::string_view field, std::string_view value, const std::tuple<Pairs...>& members) {
    auto set = [&]<class T>(const char* name, T Me::*member) {
        if (name != field) return false;
        auto parsed = valueOfText<T>(value);
        if (parsed) me.*member = std::move(*parsed);
        return parsed.has_value();
    };
    return std::apply([&](auto&... pair) { return (set(pair.first, pair.second) || ...); }, members);
}
