#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

/// The names of an enum's members, as written in its declaration. The compiler provides them, so there is no
/// table that must be kept up to date. Use `nameOf` and `valueOf` to get them.
class EnumNames {
public:
    /// Enum members with values outside this range have no name.
    static constexpr int Least = -1, Most = 30;

    /// `listed` is the text that `listedByCompiler` returns for all values from `Least` to `Most`.
    explicit EnumNames(std::string_view listed);

    /// Returns an empty text if no member has this value.
    std::string_view nameAt(int value) const {
        return value < Least || value > Most ? std::string_view() : names[size_t(value - Least)];
    }
    std::optional<int> valueOf(std::string_view name) const;

private:
    std::array<std::string_view, Most - Least + 1> names;
};

/// Returns this function's own signature, in which the compiler writes the names of all `Values`. One
/// function for all values compiles faster than one for each.
template <auto... Values> const char* listedByCompiler() { return __PRETTY_FUNCTION__; }

template <class E> const EnumNames& namesOf() {
    // The code below converts every number from `Least` to `Most` to `E`. C++ allows this only if the enum
    // has a fixed underlying type.
    static_assert(
        requires { E{0}; }, "write enum class, or enum ... : int");
    static const EnumNames names([]<int... I>(std::integer_sequence<int, I...>) {
        return listedByCompiler<E(I + EnumNames::Least)...>();
    }(std::make_integer_sequence<int, EnumNames::Most - EnumNames::Least + 1>()));
    return names;
}

/// Returns the name of an enum's member, or an empty text if no member has this value.
template <class E> std::string_view nameOf(E value) { return namesOf<E>().nameAt(int(value)); }

template <class E> std::optional<E> valueOf(std::string_view name) {
    if (auto value = namesOf<E>().valueOf(name)) return E(*value);
    return {};
}

/// Returns all members of an enum, in the order of their values.
template <class E> std::vector<E> membersOf() {
    std::vector<E> members;
    for (int value = EnumNames::Least; value <= EnumNames::Most; ++value)
        if (!namesOf<E>().nameAt(value).empty()) members.push_back(E(value));
    return members;
}
