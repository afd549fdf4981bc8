#pragma once

/// What holds for every online match, on the server and on the players' devices.
struct ConstantsMp {
    // Who plays a seat, as the match's record has it.
    static constexpr int P_NODE_STATUS_ACTIVE = 1;
    static constexpr int P_NODE_STATUS_BOT = 2;

    /// Turns in a row that may run out before a player is out.
    static constexpr int HEARTS = 3;
};
