#pragma once

#include "platform/Record.h"

/// cities.json: where online matches are played. All that the server and the games' configuration say of
/// a city follows from its row.
struct CityData {
    std::string name;
    int bet = 0;        ///< its room
    std::string chests; ///< the kinds that a win there can bring, with commas
    int place = -1;     ///< in `BetRoomItemList`

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"name", &Me::name}, {"bet", &Me::bet}, {"chests", &Me::chests}};
};
