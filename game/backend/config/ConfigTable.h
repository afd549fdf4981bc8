#pragma once

#include "platform/TextMap.h"
#include "shared/prefs/PrefsRow.h"

class RemoteConfig;

/// A key of the remote configuration, and the preference that mirrors it.
struct Mirror {
    using Read = std::optional<PrefRow::Value>(RemoteConfig& config, const char* key);
    template <class T>
    Mirror(const char* key, Read* read, const Pref<T>& target) : key(key), read(read), target(target.row) {}

    const char* key;
    /// The value to store; nothing where the key's can't be read or doesn't pass.
    Read* read;
    const PrefRow& target;
};

/// In the order in which they are copied.
std::span<const Mirror> configMirrors();

/// What counts for a key that the server doesn't send.
TextMap<std::string> configDefaults();
