#pragma once

#include <string>

/// The key that signs purchases in the test store. To buy on a `carrom-server`, the game needs the server's
/// key in the environment variable `CARROM_STORE_KEY`.
///
/// Without the variable, the game creates a key for the server that runs inside it.
struct OwnStoreKey {
    std::string fromOutside; ///< the key from the environment variable; empty if there is none

    static std::string get();
};
