#pragma once

#include <string>

/// What this machine's test store signs with: the key that was handed in from outside, for a server
/// elsewhere, or else the machine's own, which is made and kept with the secrets at its first use.
struct OwnStoreKey {
    std::string fromOutside; ///< empty for none

    static std::string get();
};
