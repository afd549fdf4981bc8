#pragma once

#include <string>

/// The key that signs purchases in the test store. A `carrom-server` and its clients must have the same key,
/// which the environment variable `CARROM_STORE_KEY` sets.
///
/// Without that variable, the game creates its own key at first use and stores it with the device's secrets.
/// This key is only for the server that runs inside the game.
struct OwnStoreKey {
    std::string fromOutside; ///< the key from the environment variable; empty if there is none

    static std::string get();
};
