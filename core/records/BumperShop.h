#pragma once

#include "platform/Record.h"

/// A pack that the shop sells. It contains spins of the bumper wheel, or trick shots.
struct BumperShop {
    std::string skuid;         ///< store product
    std::string count;         ///< number of spins or shots in the pack
    std::string fallbackPrice; ///< price shown until the store reports the actual price

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"skuid", &Me::skuid}, {"n", &Me::count}, {"p", &Me::fallbackPrice}};
};
