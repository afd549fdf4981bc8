#pragma once

/// Names of what lies under a match's node, "A/<match id>", which the game and the server share.
struct DbSchema {
    struct Match {
        static constexpr const char* MATCH = "A";

        // Written by the server
        static constexpr const char* STATE = "s";
        static constexpr const char* OTHERS = "O";  ///< holds `USERS` and `WINNERS`
        static constexpr const char* USERS = "U";   ///< Users_Node
        static constexpr const char* WINNERS = "W"; ///< WinnerNode
        static constexpr const char* PLAYERS = "P"; ///< Node_P; in it, who leaves writes 1 under `LEFT`
        static constexpr const char* LEFT = "T";
        static constexpr const char* USER[] = {"u1", "u2", "u3", "u4"}; ///< user ids by seat key

        // Turns
        static constexpr const char* TOKENS = "T";       ///< TokensFinalPosition
        static constexpr const char* NEW_MOVE = "Z";     ///< MoveResponse: aim and shot of protocol 1
        static constexpr const char* COMMAND_NODE = "R"; ///< a board or a skip of protocol 1
        static constexpr const char* MOVE = "M";         ///< MoveResponse: only the shot, in protocol 0
        static constexpr const char* STRIKER_POS = "sp"; ///< PlayerStriker: the aim of protocol 0

        // What the players send each other
        static constexpr const char* JOIN = "J"; ///< seat key to user id
        static constexpr const char* CHAT = "C";
        static constexpr const char* GIFTS = "Gi";
        static constexpr const char* REPLAY = "Re";
        static constexpr const char* DAILY_TASK = "DT";
        static constexpr const char* PRIVATE_CHAT = "PM";
        static constexpr const char* PRIVATE_CHAT_RANDOM_MULTI_PLAYER = "PC";
    };
};
