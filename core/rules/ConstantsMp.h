#pragma once

/// Constants of online matches, used by the server and by the players' devices.
struct ConstantsMp {
    // Status of a seat in the match's record: played by a person, or by an automatic player.
    static constexpr int P_NODE_STATUS_ACTIVE = 1;
    static constexpr int P_NODE_STATUS_BOT = 2;

    /// A player is out of the match after this number of timed-out turns in a row.
    static constexpr int HEARTS = 3;
    /// First version of the app in which each kind of striker has its own time for a turn. Older versions
    /// always give 30 seconds.
    static constexpr int FIRST_WITH_TURN_TIMES = 666;

    // Values of a player's online presence: on the home screen, or in a match. `PRESENCE_IN_A_MATCH` is set
    // as soon as the player searches for a match.
    static constexpr int PRESENCE_AT_HOME = 1;
    static constexpr int PRESENCE_IN_A_MATCH = 2;

    // Reasons why the server refuses to search for opponents. `GOLD_WITHOUT_BET`: gold mode isn't available
    // for this bet now.
    static constexpr int GOLD_WITHOUT_BET = 105;
    static constexpr int NOT_NOW = 106;
    static constexpr int TOO_FEW_COINS = 107;
};
