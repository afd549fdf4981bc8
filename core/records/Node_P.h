#pragma once

#include "platform/Record.h"

/// The state of one seat in an online match.
struct Node_P_ij {
    int status = 0;      ///< who plays the seat: a `P_NODE_STATUS` constant
    int total_heart = 0; ///< hearts lost, 0 to 3

    template <class Me>
    static inline const Field<Me> fields[] = {{"s", &Me::status}, {"c", &Me::total_heart}};
};

/// The players of an online match, and which of them have left.
struct Node_P {
    std::optional<Node_P_ij> player1, player2, player3, player4; ///< seat letters "i", "j", "k" and "l"
    TextMap<int> UsersLeftStatus; ///< by seat letter; 1: the player has left or is out

    /// Returns the entry of a seat from 0 to 3. Returns null if the seat has no entry.
    const Node_P_ij* player(int key) const;
    /// Returns whether the player of this seat has left the match, or has lost all hearts.
    bool hasLeft(std::string_view key) const;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"i", &Me::player1},
        {"j", &Me::player2},
        {"k", &Me::player3},
        {"l", &Me::player4},
        {"T", &Me::UsersLeftStatus, WhenEmpty::LeftOut},
    };
};
