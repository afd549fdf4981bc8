#pragma once

#include "board/Tokens.h"
#include "records/GameTypes.h"

#include <array>
#include <string>
#include <vector>

/// One of the four seats of an offline team-up match.
struct Player {
    int id = 0; ///< the seat, 0 to 3
    bool isAI = false;
    std::string name;                 ///< term: "YOU", "CPU" or "PLAYER"
    int number = 0;                   ///< after the name; 0 is none
    int teamId = 0;                   ///< 0 for seats 0 and 2, 1 for seats 1 and 3
    int validCoins = Tokens::AnyKind; ///< the colour to pocket
    std::vector<int> pottedList;      ///< tokens credited to this seat, newest last

    int CountOfPotted(int kind) const;
};

/// Whether a person plays the seat, not the computer.
bool isPerson(TeamUpEnum type, int seat);
/// The four seats before the first turn. Team 0 plays white and team 1 black, in `FREESTYLE` all play all.
std::array<Player, 4> teamUpPlayers(TeamUpEnum type, GameModeEnum variant);
/// The board stays as it is: one person, or two on one side.
constexpr bool noRotation(TeamUpEnum type) { return type == TeamUpEnum::SOLO || type == TeamUpEnum::DUO; }
