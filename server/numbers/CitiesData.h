#pragma once

#include "platform/Record.h"

/// cities.json: the cities in which online matches are played. The server and the remote configuration of
/// clients get all data about a city from here.
struct CityData {
    std::string name;
    int betId = 0;      ///< id of the bet room, which has the fee and the prize
    std::string chests; ///< kinds of chests that can be won there, separated by commas
    int cityIndex = -1; ///< index in `BetRoomItemList`

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"name", &Me::name}, {"bet", &Me::betId}, {"chests", &Me::chests}};
};
