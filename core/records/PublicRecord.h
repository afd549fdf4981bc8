#pragma once

#include "records/UserStats_Node.h"

/// Data that all players can read about a player.
struct PublicRecord {
    std::string name, avatarId, countryId; ///< the avatar of a social-network account is its user id there
    /// True for an automatic player, which the server provides if not enough people are playing.
    bool isAutomatic = false;
    /// Statistics, level and equipped items. Private fields, such as the number of power aims, have their
    /// default values.
    UserStats_Node stats;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"n", &Me::name},        {"a", &Me::avatarId}, {"c", &Me::countryId},
        {"b", &Me::isAutomatic}, {"Y", &Me::stats},
    };
};
