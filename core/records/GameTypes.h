#pragma once

#include "platform/EnumNames.h" // tools and logs say members by name

#include <cstdint>

/// Kind of match.
enum class GameTypeEnum : int32_t {
    MULTIPLAYER,    ///< online, against players that matchmaking finds
    PRIVATE,        ///< online, in a private room
    TUTORIAL,       ///< the first-time tutorial
    CHALLENGE,      ///< a level of the campaign
    COMPUTER,       ///< against the computer
    LOCAL,          ///< two players at one device
    TEAM_UP,        ///< four seats, offline
    GOLD,           ///< online, in the timed gold mode
    SUPERSHOT = 10, ///< the daily trick shot; 8 and 9 were others
};

/// Variant of the rules.
enum class GameModeEnum : int32_t {
    BW,        ///< classic: black, white, and the queen with her cover
    FREESTYLE, ///< points for each token
    DISCPOOL,  ///< without the queen
};

/// Seats of a match; the value is their number.
enum class GameVSTypeEnum : int32_t { NONE = 0, VS1 = 2, VS2 = 4 };

/// Who plays the four seats of an offline team-up match.
enum class TeamUpEnum : int32_t { SOLO, DUO, VSSOLO, VSDUO };

/// Strength of a computer player; `OLD` is the simple one of early versions.
enum class AITier : int32_t { UNDEFINED, OLD, EASY, MEDIUM, HARD };

/// Board that the league and leaderboard screen opens on.
enum class LeagueEnum : int32_t { LEAGUEBOARD, LEADERBOARD };
