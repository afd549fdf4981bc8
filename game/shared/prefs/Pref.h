#pragma once

// Many preferences store a time as text. The comments beside them use these names for the formats:
//
//     date             "yyyy-MM-dd" in local time
//     server day       "dd/MM/yyyy"
//     date and time    the format of `Dates::getCurrentDateTime`

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class PrefRow;
/// A table of preferences, as `PREF_TABLE` defines it.
using PrefTable = std::span<const PrefRow* const>;

/// Returns the stored value of a preference. `T` is bool, int, float, std::string or std::vector<bool>.
template <class T> T readPref(const PrefRow& row);
template <class T> void writePref(const PrefRow& row, T value);
// Both are compiled in PrefsRow.cpp, for these types.
extern template bool readPref(const PrefRow&);
extern template int readPref(const PrefRow&);
extern template float readPref(const PrefRow&);
extern template std::string readPref(const PrefRow&);
extern template std::vector<bool> readPref(const PrefRow&);
extern template void writePref(const PrefRow&, bool);
extern template void writePref(const PrefRow&, int);
extern template void writePref(const PrefRow&, float);
extern template void writePref(const PrefRow&, std::string);
extern template void writePref(const PrefRow&, std::vector<bool>);

/// Deletes the stored value of a preference, so that the default applies again.
void removePref(const PrefRow& row);

/// A setting that is stored on the device and used like a variable:
///
///     if (Prefs::IsMusicOn) ...
///     Prefs::IsMusicOn = false;
///
/// The headers of the features declare their preferences. The source file beside each header defines the keys
/// and default values (see `PrefsRow.h`).
template <class T> class Pref {
    static constexpr bool IsEnum = std::is_enum_v<T>;

public:
    constexpr explicit Pref(const PrefRow& row) : row(row) {}
    Pref(const Pref&) = delete; // because `auto x = Prefs::X` would copy the preference, not its value

    const PrefRow& row;

    T get() const {
        if constexpr (IsEnum)
            return T(readPref<int>(row));
        else
            return readPref<T>(row);
    }
    operator T() const { return get(); }
    operator int() const requires IsEnum { return int(get()); }

    void operator=(T value) const {
        if constexpr (IsEnum)
            writePref(row, int(value));
        else
            writePref(row, std::move(value));
    }
    void operator=(int value) const requires IsEnum { writePref(row, value); }

    void remove() const { removePref(row); }

    friend bool operator==(const Pref& pref, std::string_view text) requires std::is_same_v<T, std::string> {
        return pref.get() == text;
    }
};
