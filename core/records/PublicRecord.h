#pragma once

#include "records/UserStats_Node.h"

/// What players may read of each other, besides user record and presence.
struct PublicRecord {
    std::string name, avatarId, countryId; ///< the avatar of a social-network account is its id there
    /// The server sent it for want of people.
    bool isAutomatic = false;
    /// Records, level, what he has and what he wears. All that nobody is shown is as in a new record.
    UserStats_Node stats;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"n", &Me::name},        {"a", &Me::avatarId}, {"c", &Me::countryId},
        {"b", &Me::isAutomatic}, {"Y", &Me::stats},
    };
};
