#pragma once

#include "records/UserStats_Node.h"

/// Data that other players can read about a player, besides the user record and the presence.
struct PublicRecord {
    std::string name, avatarId, countryId; ///< the avatar of a social-network account is its user id there
    /// True for an automatic player, which the server provides if not enough people are playing.
    bool isAutomatic = false;
    /// Statistics, level, and owned and equipped assets. Private fields have the values of a new record.
    UserStats_Node stats;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"n", &Me::name},        {"a", &Me::avatarId}, {"c", &Me::countryId},
        {"b", &Me::isAutomatic}, {"Y", &Me::stats},
    };
};
