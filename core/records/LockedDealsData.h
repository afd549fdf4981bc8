#pragma once

#include "platform/Record.h"

/// One of three special offers, which are unlocked one after the other.
struct DealsData {
    int boosterHours = 0; ///< booster time in hours
    int bm = 0;
    int coins = 0;           ///< coins
    int discountPercent = 0; ///< discount in percent
    int gems = 0;            ///< gems
    int videosNeeded = 0;    ///< videos to watch
    int state = 0;           ///< state: 0 locked, 1 open, 2 claimed
    std::string sku;         ///< store product of a paid deal
    std::string type;        ///< "free", "wv" for watching videos or "iap" for a store purchase
    int videosWatched = 0;   ///< videos watched so far

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"b", &Me::boosterHours},    {"bm", &Me::bm},   {"c", &Me::coins},
        {"d", &Me::discountPercent}, {"g", &Me::gems},  {"nv", &Me::videosNeeded},
        {"s", &Me::state},           {"sku", &Me::sku}, {"t", &Me::type},
        {"wv", &Me::videosWatched},
    };
};

/// A series of three special offers, which are unlocked one after the other.
struct ConfigsData {
    int currentDeal = 0; ///< number of the current deal, 1 to 3; 4 after the last
    std::optional<DealsData> deal1, deal2, deal3;
    int td = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::currentDeal}, {"d1", &Me::deal1}, {"d2", &Me::deal2}, {"d3", &Me::deal3}, {"td", &Me::td},
    };
};

/// The server's answer about the special offers that are unlocked one after the other.
struct LockedDealsData {
    std::optional<ConfigsData> data;
    int code = 0; ///< 200: a series of deals is on offer, 201: there is none
    bool isSuccess = false;

    /// Returns whether no special offer is left to claim.
    bool allClaimed() const {
        constexpr int OnOffer = 200, NoDeals = 201, Claimed = 2;
        if (code == NoDeals) return true;
        return code == OnOffer && data && data->deal3 && data->deal3->state == Claimed;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"data", &Me::data}, {"m", &Me::code}, {"s", &Me::isSuccess}};
};
