#pragma once

#include "platform/TextMap.h"
#include "shared/prefs/PrefsRow.h"

class RemoteConfig;

/// A key of the remote configuration, and the preference that mirrors it.
struct Mirror {
    const char* key;
    /// The value to store; nothing where the key's can't be read or doesn't pass.
    std::optional<PrefRow::Value> (*read)(RemoteConfig& config, const char* key);
    const PrefRow& target;
};

/// In the order in which they are copied.
std::span<const Mirror> configMirrors();

/// What counts for a key that the server doesn't send.
TextMap<std::string> configDefaults();
