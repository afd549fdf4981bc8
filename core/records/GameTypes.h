#pragma once

#include "platform/EnumNames.h" // tools and logs print enum members by name

#include <cstdint>

/// Kind of match.
enum class GameTypeEnum : int32_t {
    MULTIPLAYER,    ///< online, against opponents found by matchmaking
    PRIVATE,        ///< online, in a private room
    TUTORIAL,       ///< the first-time tutorial
    CHALLENGE,      ///< a level of the campaign
    COMPUTER,       ///< against the computer
    LOCAL,          ///< two players at one device
    TEAM_UP,        ///< four seats, offline
    GOLD,           ///< online, in the gold mode, which is open only at certain times
    SUPERSHOT = 10, ///< the daily trick shot; 8 and 9 are no longer used
};

/// Variant of the rules of a match.
enum class GameModeEnum : int32_t {
    BW,        ///< classic: black, white, and the queen with her cover
    FREESTYLE, ///< points for each token
    DISCPOOL,  ///< without the queen
};

/// Number of seats in a match.
enum class GameVSTypeEnum : int32_t { NONE = 0, VS1 = 2, VS2 = 4 };

/// Decides which of the four seats in an offline team-up match are played by people.
enum class TeamUpEnum : int32_t { SOLO, DUO, VSSOLO, VSDUO };

/// Strength of a computer player. `OLD` is the simple computer player of early versions.
enum class AITier : int32_t { UNDEFINED, OLD, EASY, MEDIUM, HARD };

/// The page that the league and leaderboard screen shows first.
enum class LeagueEnum : int32_t { LEAGUEBOARD, LEADERBOARD };
