#pragma once

#include "records/GameTypes.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

/// Preferences are rows of tables. Each table is a header of its own, included only by the source files that
/// use it, and handed to `prefsTables()` by its feature's `install`:
///
///     PREF_TABLE(Prefs, settingsRows,
///         (bool, IsMusicOn, "SOUND_KEY", true)
///         (std::string, FcmToken, "fcm_token", "", {.secret = true})
///     )
///
/// A row has type, accessor, key in the device's store, what a missing key reads as, and its traits. It reads
/// and writes like a variable of the running game:
///
///     if (Prefs::IsMusicOn) ...
///     Prefs::IsMusicOn = false;
///
/// Types are bool, int, float, std::string, enums of GameTypes.h, and std::vector<bool>. Keys, types and
/// defaults must stay as they are, misspelt or not: what lies on players' devices was written with them. Many
/// hold the last value that remote configuration sent. Dates are "yyyy-MM-dd" in local time, server days
/// "dd/MM/yyyy", and a "date and time" is what `Dates::getCurrentDateTime` writes.
#define PREF_TABLE(space, table, rows)                                                                       \
    namespace space {                                                                                        \
    PREF_WALK(PREF_DEFINE_A rows)                                                                            \
    inline constexpr const PrefRow* table[] = {PREF_WALK(PREF_LIST_A rows)};                                 \
    }

// A macro can't call itself, so two take turns along the rows; the one left over at the end becomes nothing.
#define PREF_WALK(...) PREF_END(__VA_ARGS__)
#define PREF_END(...) __VA_ARGS__##_END
#define PREF_DEFINE(type, name, ...) inline constexpr Pref<type> name{#name, __VA_ARGS__};
#define PREF_DEFINE_A(...) PREF_DEFINE(__VA_ARGS__) PREF_DEFINE_B
#define PREF_DEFINE_B(...) PREF_DEFINE(__VA_ARGS__) PREF_DEFINE_A
#define PREF_DEFINE_A_END
#define PREF_DEFINE_B_END
#define PREF_LIST_A(type, name, ...) &name, PREF_LIST_B
#define PREF_LIST_B(type, name, ...) &name, PREF_LIST_A
#define PREF_LIST_A_END
#define PREF_LIST_B_END

class PrefRow;
/// The rows of one table.
using PrefTable = std::span<const PrefRow* const>;

/// What is special about a preference.
struct PrefTraits {
    bool perUser = false;    ///< the signed-in player's id stands before the key
    bool secret = false;     ///< kept in the owner's file
    bool neverEmpty = false; ///< writing an empty text or a number below 1 changes nothing
};

/// A preference without its type: what tools list, read and write.
class PrefRow {
public:
    /// What the store holds. Flags are integers there, 1 for true.
    using Value = std::variant<bool, int, float, std::string>;
    using Missing = std::variant<bool, int, float, std::string_view>;
    using MemberByName = std::optional<int> (*)(std::string_view name);

    constexpr PrefRow(std::string_view name, std::string_view key, Missing missing, PrefTraits traits,
                      MemberByName member)
        : name(name), key(key), missing(missing), traits(traits), member(member) {}
    PrefRow(const PrefRow&) = delete; // `auto x = Prefs::X` would copy the row, not its value

    const std::string_view name, key;
    const Missing missing;
    const PrefTraits traits;

    /// The key as it stands in the store now.
    std::string storeKey() const;
    Value value() const;
    void store(const Value& value) const;
    /// Stores a value given as text: a number, "true" or "false", an enum member's name. False, and nothing
    /// changed, when it is none.
    bool storeText(std::string_view text) const;
    /// Back to what a missing key reads as.
    void remove() const;

private:
    const MemberByName member; ///< null when the value is no enum
};

/// An array of flags as the store keeps it; reading anything else gives none.
std::string flagsText(const std::vector<bool>& flags);
std::vector<bool> flagsOfText(std::string_view text);

/// A preference: reads and writes like a variable.
template <class T> class Pref : public PrefRow {
    static constexpr bool IsText = std::is_same_v<T, std::string> || std::is_same_v<T, std::vector<bool>>;
    static constexpr bool IsEnum = std::is_enum_v<T>;
    using Default = std::conditional_t<IsText, std::string_view, T>;

    static constexpr Missing plain(Default missing) {
        if constexpr (IsEnum)
            return int(missing);
        else
            return missing;
    }
    static constexpr MemberByName members() {
        if constexpr (IsEnum) {
            return [](std::string_view name) -> std::optional<int> {
                auto member = valueOf<T>(name);
                return member ? std::optional(int(*member)) : std::nullopt;
            };
        } else {
            return nullptr;
        }
    }

public:
    constexpr Pref(std::string_view name, std::string_view key, Default missing = {}, PrefTraits traits = {})
        : PrefRow(name, key, plain(missing), traits, members()) {}

    T get() const {
        if constexpr (IsEnum)
            return T(std::get<int>(value()));
        else if constexpr (std::is_same_v<T, std::vector<bool>>)
            return flagsOfText(std::get<std::string>(value()));
        else
            return std::get<T>(value());
    }
    operator T() const { return get(); }
    operator int() const requires IsEnum { return int(get()); }

    void operator=(T now) const {
        if constexpr (IsEnum)
            store(int(now));
        else if constexpr (std::is_same_v<T, std::vector<bool>>)
            store(flagsText(now));
        else
            store(std::move(now));
    }
    void operator=(int now) const requires IsEnum { store(now); }

    friend bool operator==(const Pref& row, std::string_view text) requires std::is_same_v<T, std::string> {
        return row.get() == text;
    }
};
