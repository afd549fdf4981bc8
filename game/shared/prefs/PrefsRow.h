#pragma once

#include "records/GameTypes.h"
#include "shared/prefs/Pref.h"

#include <optional>
#include <variant>

/// Preferences are rows of tables: type, accessor, key in the device's store, what a missing key reads as,
/// and traits. A table stands in the source file beside the header that declares its preferences, and is
/// handed to `prefsTables()` by its feature's `install`:
///
///     PREF_TABLE(Prefs, settingsRows,
///         (bool, IsMusicOn, "SOUND_KEY", true)
///         (std::string, FcmToken, "fcm_token", "", {.secret = true})
///     )
///
/// Types are bool, int, float, std::string, enums of GameTypes.h, and std::vector<bool>. Keys, types and
/// defaults must stay as they are, misspelt or not: what lies on players' devices was written with them. Many
/// hold the last value that remote configuration sent. Dates are "yyyy-MM-dd" in local time, server days
/// "dd/MM/yyyy", and a "date and time" is what `Dates::getCurrentDateTime` writes.
#define PREF_TABLE(space, table, rows)                                                                       \
    namespace space {                                                                                        \
    PREF_WALK(PREF_DEFINE_A rows)                                                                            \
    static constexpr const PrefRow* table##List[] = {PREF_WALK(PREF_LIST_A rows)};                           \
    constexpr PrefTable table = table##List;                                                                 \
    }

// A macro can't call itself, so two take turns along the rows; the one left over at the end becomes nothing.
#define PREF_WALK(...) PREF_END(__VA_ARGS__)
#define PREF_END(...) __VA_ARGS__##_END
#define PREF_DEFINE(type, name, ...)                                                                         \
    static constexpr PrefRow name##Row = rowOf<type>(#name, __VA_ARGS__);                                    \
    constexpr Pref<type> name{name##Row};
#define PREF_DEFINE_A(...) PREF_DEFINE(__VA_ARGS__) PREF_DEFINE_B
#define PREF_DEFINE_B(...) PREF_DEFINE(__VA_ARGS__) PREF_DEFINE_A
#define PREF_DEFINE_A_END
#define PREF_DEFINE_B_END
#define PREF_LIST_A(type, name, ...) &name##Row, PREF_LIST_B
#define PREF_LIST_B(type, name, ...) &name##Row, PREF_LIST_A
#define PREF_LIST_A_END
#define PREF_LIST_B_END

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
    PrefRow(const PrefRow&) = delete;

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

/// A row of a preference of that type.
template <class T>
constexpr PrefRow
rowOf(std::string_view name, std::string_view key,
      std::conditional_t<std::is_same_v<T, std::string> || std::is_same_v<T, std::vector<bool>>,
                         std::string_view, T>
          missing = {},
      PrefTraits traits = {}) {
    if constexpr (std::is_enum_v<T>)
        return {name, key, int(missing), traits, [](std::string_view text) -> std::optional<int> {
                    auto member = valueOf<T>(text);
                    return member ? std::optional(int(*member)) : std::nullopt;
                }};
    else
        return {name, key, missing, traits, nullptr};
}
