#pragma once

#include <string>

/// The key that signs purchases in the test store. A `carrom-server` and its clients must have the same key,
/// which the environment variable `CARROM_STORE_KEY` sets. Without that variable, the device creates its own
/// key at first use and stores it with its secrets.
struct OwnStoreKey {
    std::string fromOutside; ///< the key from the environment variable; empty if there is none

    static std::string get();
};
