#pragma once

#include "platform/Record.h"

/// The pack of bumper spins, or of trick shots, that the shop sells.
struct BumperShop {
    std::string skuid; ///< the store's product
    std::string n;     ///< how many are in it
    std::string p;     ///< its price, while the store tells none

    template <class Me>
    static inline const Field<Me> fields[] = {{"skuid", &Me::skuid}, {"n", &Me::n}, {"p", &Me::p}};
};
