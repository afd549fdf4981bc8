#pragma once

#include "platform/Record.h"

/// Sizes and limits of the player's lists of friends and recent players.
struct SocialBuddies {
    int extraBuddies = 0;       ///< extra buddies allowed
    int extraRecentPlayers = 0; ///< extra recent players allowed
    int freeBuddies = 0;        ///< free buddies allowed
    int freeRecentPlayers = 0;  ///< free recent players allowed
    int friendCount = 0;        ///< social-network friends counted
    int buddyCount = 0;         ///< buddies counted

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"bb", &Me::extraBuddies},      {"br", &Me::extraRecentPlayers}, {"fb", &Me::freeBuddies},
        {"fr", &Me::freeRecentPlayers}, {"fc", &Me::friendCount},        {"bc", &Me::buddyCount},
    };
    bool operator==(const SocialBuddies&) const = default;
};

/// The player's power-up boosters.
struct booster {
    int count = 0; ///< number of boosters
    long long activeUntil = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"pu", &Me::count},
        {"put", &Me::activeUntil},
    };
    bool operator==(const booster&) const = default;
};

/// What the server credits to a player besides coins and gems, such as boosters and room for more friends.
struct PurchaseableItems {
    std::optional<SocialBuddies> friendSlots;
    std::optional<booster> boosters;
    OtherMembers others;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"sf", &Me::friendSlots},
        {"b", &Me::boosters},
        {&Me::others},
    };
    bool operator==(const PurchaseableItems&) const = default;
};
