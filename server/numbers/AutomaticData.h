#pragma once

#include "platform/Record.h"

/// automatic.json: who keeps a player company where nobody else is.
struct AutomaticData {
    struct Player {
        std::string name, country, avatar;
        int tier = 0;           ///< an AITier
        std::vector<int> wears; ///< assets, one of a kind

        template <class Me>
        static inline const Field<Me> fields[] = {{"name", &Me::name},
                                                  {"country", &Me::country},
                                                  {"avatar", &Me::avatar},
                                                  {"tier", &Me::tier},
                                                  {"wears", &Me::wears}};
    };
    double leastWait = 0, mostWait = 0; ///< seconds until one comes
    std::vector<Player> players;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"leastWait", &Me::leastWait}, {"mostWait", &Me::mostWait}, {"players", &Me::players}};
};
