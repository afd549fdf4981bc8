#pragma once

#include "platform/TextMap.h"
#include "shared/prefs/PrefsRow.h"

class RemoteConfig;

/// The value of a key that the server doesn't send.
enum class ConfigDefault {
    None,         ///< none, or a value from the list in `configDefaults`
    InitialValue, ///< the initial value of the key's preference
};

/// Connects a key of the remote configuration with the preference that stores its value.
struct ConfigMapping {
    using Read = std::optional<PrefRow::Value>(RemoteConfig& config, const char* key);
    template <class T>
    ConfigMapping(const char* key, Read* read, const Pref<T>& preference,
                  ConfigDefault defaultValue = ConfigDefault::None)
        : key(key), read(read), preference(preference.row), defaultValue(defaultValue) {}

    const char* key;
    /// Reads the value of `key`. Returns an empty value if it can't be read or is invalid.
    Read* read;
    const PrefRow& preference;
    ConfigDefault defaultValue;
};

/// Returns all mirrored keys, in the order in which they are copied to the preferences.
std::span<const ConfigMapping> configMappings();

/// Returns the values to use for keys that the server doesn't send.
TextMap<std::string> configDefaults();
