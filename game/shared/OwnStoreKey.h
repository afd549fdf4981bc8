#pragma once

#include <string>

/// The key that signs purchases in the test store. The game and the server need the same key.
///
/// For a separate `carrom-server`, set the environment variable `CARROM_STORE_KEY` for both programs. The
/// server inside the game doesn't need the variable.
struct OwnStoreKey {
    std::string environmentKey; ///< the key from the environment variable; empty if there is none

    static std::string get();
};
