#pragma once

#include "records/GameTypes.h"
#include "shared/prefs/Pref.h"

#include <optional>
#include <variant>

/// Defines a table of preferences. Each row has a type, the C++ name, the key in the device's store, the
/// default value, and optional `PrefTraits`:
///
///     PREF_TABLE(Prefs, settingsRows,
///         (bool, IsMusicOn, "SOUND_KEY", true)
///         (std::string, FcmToken, "fcm_token", "", {.lifetime = Until::SignOut, .secret = true})
///     )
///
/// The type is bool, int, float, std::string, std::vector<bool>, or an enum of GameTypes.h.
///
/// Never change a key, type or default value, not even to correct a spelling mistake. Players' devices have
/// stored data with them.
#define PREF_TABLE(space, table, rows)                                                                       \
    namespace space {                                                                                        \
    PREF_WALK(PREF_DEFINE_A rows)                                                                            \
    static constexpr const PrefRow* table##List[] = {PREF_WALK(PREF_LIST_A rows)};                           \
    constexpr PrefTable table = table##List;                                                                 \
    }

// Applies a macro to each row. A macro can't expand itself, so `PREF_LIST_A` and `PREF_LIST_B` take turns:
//
//     PREF_LIST_A (int, a) (int, b)
//     &aRow, PREF_LIST_B (int, b)
//     &aRow, &bRow, PREF_LIST_A
//
// `PREF_END` appends `_END` to the `PREF_LIST_A` that remains. `PREF_LIST_A_END` is an empty macro.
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

/// How long the device keeps a preference.
enum class Until {
    Uninstall,   ///< signing in or out doesn't delete the value, but a feature may delete its own
    SignOut,     ///< deleted when the player signs out, or when another account replaces theirs
    NewProvider, ///< deleted like `SignOut`, and also when a player signs in with another provider
};

/// Special properties of a preference.
struct PrefTraits {
    bool perUser = false; ///< the store's key begins with the id of the signed-in player
    /// The value belongs to the account on one server, such as the player's friends. If the app changes to
    /// another server, the value is put aside. If the server deletes the account, the value is deleted.
    bool perServer = false;
    Until lifetime = Until::Uninstall;
    bool secret = false;     ///< stored in a separate file that only the owner can read
    bool neverEmpty = false; ///< an empty text or a number below 1 is not stored
};

/// Describes a preference independently of its C++ type, so that developer tools can list, read and write all
/// preferences.
class PrefRow {
public:
    using Value = std::variant<bool, int, float, std::string>;
    using DefaultValue = std::variant<bool, int, float, std::string_view>;
    using EnumParser = std::optional<int> (*)(std::string_view name);

    constexpr PrefRow(std::string_view name, std::string_view key, DefaultValue defaultValue,
                      PrefTraits traits, EnumParser parseEnum)
        : name(name), key(key), defaultValue(defaultValue), traits(traits), parseEnum(parseEnum) {}
    PrefRow(const PrefRow&) = delete;

    const std::string_view name, key;
    const DefaultValue defaultValue;
    const PrefTraits traits;

    /// Returns the key in the device's store. If `perUser` is set, the key begins with the player's id.
    std::string storeKey() const;
    Value value() const;
    void store(const Value& value) const;
    /// Parses and stores a value: a number, "true", "false", or the name of an enum member. Returns false and
    /// changes nothing if the text is invalid.
    bool parseAndStore(std::string_view text) const;
    /// Deletes the stored value, so that the default applies again.
    void remove() const;

private:
    const EnumParser parseEnum; ///< null if the value isn't an enum
};

/// Converts an array of flags to the text that the device stores, and back. `flagsOfText` returns an empty
/// array if the text is invalid.
std::string flagsText(const std::vector<bool>& flags);
std::vector<bool> flagsOfText(std::string_view text);

/// Creates the `PrefRow` of a preference whose value has the type `T`.
template <class T>
constexpr PrefRow
rowOf(std::string_view name, std::string_view key,
      std::conditional_t<std::is_same_v<T, std::string> || std::is_same_v<T, std::vector<bool>>,
                         std::string_view, T>
          defaultValue = {},
      PrefTraits traits = {}) {
    if constexpr (std::is_enum_v<T>)
        return {name, key, int(defaultValue), traits, [](std::string_view text) -> std::optional<int> {
                    auto member = valueOf<T>(text);
                    return member ? std::optional(int(*member)) : std::nullopt;
                }};
    else
        return {name, key, defaultValue, traits, nullptr};
}
