#pragma once

#include "board/Tokens.h"
#include "records/GameTypes.h"

#include <array>
#include <string>
#include <vector>

/// One of the four players in an offline team-up match.
struct Player {
    int id = 0; ///< seat, 0 to 3
    bool isAI = false;
    std::string name;                 ///< text key: "YOU", "CPU" or "PLAYER"
    int number = 0;                   ///< shown after the name; 0 for none
    int teamId = 0;                   ///< 0 for seats 0 and 2, 1 for seats 1 and 3
    int validCoins = Tokens::AnyKind; ///< the colour to pocket
    std::vector<int> pottedList;      ///< tokens credited to this seat, newest last

    int CountOfPotted(int kind) const;
};

/// True if a person plays the seat, not the computer.
bool isPerson(TeamUpEnum type, int seat);
/// Creates the four players for the start of a match. Team 0 plays white and team 1 plays black. In
/// `FREESTYLE`, every token counts for every player.
std::array<Player, 4> teamUpPlayers(TeamUpEnum type, GameModeEnum variant);
/// True if the board doesn't turn between shots. This needs a single person, or two partners who sit opposite
/// each other.
constexpr bool noRotation(TeamUpEnum type) { return type == TeamUpEnum::SOLO || type == TeamUpEnum::DUO; }
