#pragma once

#include "platform/Record.h"

/// Sizes and limits of the player's lists of friends and recent players.
struct SocialBuddies {
    int bb = 0; ///< extra buddies allowed
    int br = 0; ///< extra recent players allowed
    int fb = 0; ///< free buddies allowed
    int fr = 0; ///< free recent players allowed
    int fc = 0; ///< social-network friends counted
    int bc = 0; ///< buddies counted

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"bb", &Me::bb}, {"br", &Me::br}, {"fb", &Me::fb}, {"fr", &Me::fr}, {"fc", &Me::fc}, {"bc", &Me::bc},
    };
    bool operator==(const SocialBuddies&) const = default;
};

/// The player's power-up boosters.
struct booster {
    int pu = 0; ///< number of boosters
    long long put = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"pu", &Me::pu},
        {"put", &Me::put},
    };
    bool operator==(const booster&) const = default;
};

/// What the server credits to a player besides coins and gems, such as boosters and room for more friends.
struct PurchaseableItems {
    std::optional<SocialBuddies> sf;
    std::optional<booster> b;
    OtherMembers others;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"sf", &Me::sf},
        {"b", &Me::b},
        {&Me::others},
    };
    bool operator==(const PurchaseableItems&) const = default;
};
