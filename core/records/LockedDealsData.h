#pragma once

#include "platform/Record.h"

/// One of three special offers, which are unlocked one after the other.
struct DealsData {
    int b = 0; ///< booster time in hours
    int bm = 0;
    int c = 0;       ///< coins
    int d = 0;       ///< discount in percent
    int g = 0;       ///< gems
    int nv = 0;      ///< videos to watch
    int s = 0;       ///< state: 0 locked, 1 open, 2 claimed
    std::string sku; ///< store product of a paid deal
    std::string t;   ///< "free", "wv" for watching videos or "iap" for a store purchase
    int wv = 0;      ///< videos watched so far

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"b", &Me::b},   {"bm", &Me::bm}, {"c", &Me::c},     {"d", &Me::d}, {"g", &Me::g},
        {"nv", &Me::nv}, {"s", &Me::s},   {"sku", &Me::sku}, {"t", &Me::t}, {"wv", &Me::wv},
    };
};

/// A series of three special offers, which are unlocked one after the other.
struct ConfigsData {
    int c = 0; ///< number of the current deal, 1 to 3; 4 after the last
    std::optional<DealsData> d1, d2, d3;
    int td = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::c}, {"d1", &Me::d1}, {"d2", &Me::d2}, {"d3", &Me::d3}, {"td", &Me::td},
    };
};

/// The server's answer about the special offers that are unlocked one after the other.
struct LockedDealsData {
    std::optional<ConfigsData> data;
    int m = 0; ///< 200: a series of deals is on offer, 201: there is none
    bool s = false;

    /// Returns whether no special offer is left to claim.
    bool allClaimed() const { return m == 201 || (m == 200 && data && data->d3 && data->d3->s == 2); }

    template <class Me>
    static inline const Field<Me> fields[] = {{"data", &Me::data}, {"m", &Me::m}, {"s", &Me::s}};
};
