#pragma once

#include "platform/Record.h"

/// An aim or a shot, which the shooter's device sends to the other players. In matches with protocol 0, the
/// striker's position and thrust are in `PlayerStriker` instead.
struct MoveResponse {
    int turnNumber = 0;     ///< turn counter
    std::string shooter;    ///< seat letter of the shooter
    std::string timeRanOut; ///< "1" if the time for the turn has run out, else "0"
    float slider = 0;       ///< position of the shooter's base slider
    float yaw = 0;          ///< striker yaw in degrees
    float thrust = 0;       ///< thrust
    float powerScale = 0;   ///< scale of the power circle
    bool iF = false;        ///< the striker has been released

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::turnNumber}, {"u", &Me::shooter}, {"mi", &Me::timeRanOut}, {"p", &Me::slider},
        {"r", &Me::yaw},        {"t", &Me::thrust},  {"s", &Me::powerScale},  {"iF", &Me::iF},
    };
};

/// The shooter's aim in matches with protocol 0, which sends aim and shot separately.
struct PlayerStriker {
    float striker_pos = 0;     ///< position of the shooter's base slider
    float striker_rot = 0;     ///< striker yaw in degrees
    float striker_thrust = 0;  ///< 0 while only the slider moves
    float striker_PowerUI = 0; ///< scale of the power circle
    int move_counter = 0;      ///< turn counter of the current board record

    template <class Me>
    static inline const Field<Me> fields[] = {{"p", &Me::striker_pos},
                                              {"r", &Me::striker_rot},
                                              {"t", &Me::striker_thrust},
                                              {"s", &Me::striker_PowerUI},
                                              {"c", &Me::move_counter}};
};
