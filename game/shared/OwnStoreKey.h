#pragma once

#include <string>

/// The key that signs purchases of the test store. If the game uses a remote server, the key can be set from
/// outside. Otherwise the device creates its own key at first use, and stores it with its secrets.
struct OwnStoreKey {
    std::string fromOutside; ///< the key that was set from outside; empty if there is none

    static std::string get();
};
