#pragma once

#include "platform/TextMap.h"
#include "shared/prefs/PrefsRow.h"

class RemoteConfig;

/// Connects a key of the remote configuration with the preference that stores its value.
struct ConfigMapping {
    using Read = std::optional<PrefRow::Value>(RemoteConfig& config, const char* key);
    template <class T>
    ConfigMapping(const char* key, Read* read, const Pref<T>& preference)
        : key(key), read(read), preference(preference.row) {}

    const char* key;
    /// Reads the value of `key`. Returns an empty value if it can't be read or is invalid.
    Read* read;
    const PrefRow& preference;
};

/// Returns all mirrored keys, in the order in which they are copied to the preferences.
std::span<const ConfigMapping> configMappings();

/// Returns the values to use for keys that the server doesn't send.
TextMap<std::string> configDefaults();
