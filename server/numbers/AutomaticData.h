#pragma once

#include "platform/Record.h"

/// automatic.json: the automatic players who join matches if no people are available.
struct AutomaticData {
    struct Player {
        std::string name, country, avatar;
        int tier = 0;                    ///< playing strength, an `AITier`
        std::vector<int> equippedAssets; ///< ids of the equipped items, at most one of each type

        template <class Me>
        static inline const Field<Me> fields[] = {{"name", &Me::name},
                                                  {"country", &Me::country},
                                                  {"avatar", &Me::avatar},
                                                  {"tier", &Me::tier},
                                                  {"wears", &Me::equippedAssets}};
    };
    double leastWait = 0, mostWait = 0; ///< seconds until an automatic player joins
    std::vector<Player> players;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"leastWait", &Me::leastWait}, {"mostWait", &Me::mostWait}, {"players", &Me::players}};
};
