#pragma once

#include "platform/Json.h"

#include <algorithm>

// Checks for values that clients send.

inline bool isWholeNumber(const Json& value, int64_t least, int64_t most = INT32_MAX) {
    return value.is_number_integer() && value.get<double>() >= double(least) &&
           value.get<double>() <= double(most);
}

inline bool isText(const Json& value, size_t longest, std::string_view alphabet = {}) {
    if (!value.is_string()) return false;
    auto& text = value.get_ref<const std::string&>();
    if (!alphabet.empty() && text.find_first_not_of(alphabet) != text.npos) return false;
    return text.size() <= longest && std::ranges::none_of(text, [](unsigned char c) { return c < ' '; });
}

/// Returns whether the value is an object, and `isValid` returns true for all its members.
template <class Fits> bool hasOnly(const Json& object, Fits isValid) {
    return object.is_object() &&
           std::ranges::all_of(object.get_ref<const Json::object_t&>(),
                               [&](auto& member) { return isValid(member.first, member.second); });
}
