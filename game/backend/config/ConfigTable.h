#pragma once

#include "platform/TextMap.h"
#include "shared/prefs/PrefsRow.h"

class RemoteConfig;

/// Connects a key of the remote configuration with the preference that stores its value.
struct Mirror {
    using Read = std::optional<PrefRow::Value>(RemoteConfig& config, const char* key);
    template <class T>
    Mirror(const char* key, Read* read, const Pref<T>& target) : key(key), read(read), target(target.row) {}

    const char* key;
    /// Reads the value of `key`. Returns an empty value if it can't be read or is invalid.
    Read* read;
    const PrefRow& target;
};

/// Returns all mirrored keys, in the order in which they are copied to the preferences.
std::span<const Mirror> configMirrors();

/// Returns the values to use for keys that the server doesn't send.
TextMap<std::string> configDefaults();
