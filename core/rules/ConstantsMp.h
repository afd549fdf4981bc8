#pragma once

/// What holds for every online match, on the server and on the players' devices.
struct ConstantsMp {
    // Who plays a seat, as the match's record has it.
    static constexpr int P_NODE_STATUS_ACTIVE = 1;
    static constexpr int P_NODE_STATUS_BOT = 2;

    /// Turns in a row that may run out before a player is out.
    static constexpr int HEARTS = 3;
    /// The first version of the game that gives a turn the time of its striker, not always 30 seconds.
    static constexpr int FIRST_WITH_TURN_TIMES = 666;

    // What a player's presence says of him. In a match counts from when he looks for one.
    static constexpr int PRESENCE_AT_HOME = 1;
    static constexpr int PRESENCE_IN_A_MATCH = 2;

    // Why nobody is looked for.
    static constexpr int GOLD_WITHOUT_BET = 105;
    static constexpr int NOT_NOW = 106;
    static constexpr int TOO_FEW_COINS = 107;
};
