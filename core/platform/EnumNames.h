#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

/// The names of an enum's members, as its declaration has them: the compiler tells them, so there is no table
/// that somebody could forget. Ask for them by `nameOf` and `valueOf`.
class EnumNames {
public:
    /// Members have values from `Least` to `Most`; those outside have no name.
    static constexpr int Least = -1, Most = 30;

    /// What the compiler calls all values in that range, with commas between them.
    explicit EnumNames(std::string_view listed);

    /// Empty where no member has that value.
    std::string_view of(int value) const {
        return value < Least || value > Most ? std::string_view() : names[size_t(value - Least)];
    }
    std::optional<int> valueOf(std::string_view name) const;

private:
    std::array<std::string_view, Most - Least + 1> names;
};

/// One function for all values of an enum, since compilers are slow where there is one for each.
template <auto... Values> const char* listedByCompiler() { return __PRETTY_FUNCTION__; }

template <class E> const EnumNames& namesOf() {
    // Others have no values but their members'.
    static_assert(
        requires { E{0}; }, "write enum class, or enum ... : int");
    static const EnumNames names([]<int... I>(std::integer_sequence<int, I...>) {
        return listedByCompiler<E(I + EnumNames::Least)...>();
    }(std::make_integer_sequence<int, EnumNames::Most - EnumNames::Least + 1>()));
    return names;
}

/// Empty for a value that is no member.
template <class E> std::string_view nameOf(E value) { return namesOf<E>().of(int(value)); }

template <class E> std::optional<E> valueOf(std::string_view name) {
    if (auto value = namesOf<E>().valueOf(name)) return E(*value);
    return {};
}

/// In the order of their values.
template <class E> std::vector<E> membersOf() {
    std::vector<E> members;
    for (int value = EnumNames::Least; value <= EnumNames::Most; ++value)
        if (!namesOf<E>().of(value).empty()) members.push_back(E(value));
    return members;
}
