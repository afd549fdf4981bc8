#pragma once

/// Database keys of an online match, below "A/<match id>". The app and the server use the same keys.
struct DbSchema {
    struct Match {
        static constexpr const char* MATCH = "A";

        /// `Waiting` is a match that not all players have joined yet. If one of them never joins, the match
        /// is cancelled: it is `Deserted`.
        enum State { Unknown, Waiting, Running, CannotStart, Over, Deserted };

        // Written by the server
        static constexpr const char* STATE = "s";   ///< a `State`
        static constexpr const char* OTHERS = "O";  ///< contains `USERS` and `WINNERS`
        static constexpr const char* USERS = "U";   ///< Users_Node
        static constexpr const char* WINNERS = "W"; ///< WinnerNode
        static constexpr const char* PLAYERS = "P"; ///< Node_P; players who leave write 1 under `LEFT`
        static constexpr const char* LEFT = "T";
        static constexpr const char* USER[] = {"u1", "u2", "u3", "u4"}; ///< user ids by seat letter

        // Records of the turns
        static constexpr const char* TOKENS = "T";       ///< TokensFinalPosition
        static constexpr const char* NEW_MOVE = "Z";     ///< MoveResponse: aim and shot in protocol 1
        static constexpr const char* COMMAND_NODE = "R"; ///< a board record or a skipped turn, in protocol 1
        static constexpr const char* MOVE = "M";         ///< MoveResponse: only the shot, in protocol 0
        static constexpr const char* STRIKER_POS = "sp"; ///< PlayerStriker: the aim in protocol 0

        // Messages between the players
        static constexpr const char* JOIN = "J"; ///< user ids by seat letter
        static constexpr const char* CHAT = "C";
        static constexpr const char* GIFTS = "Gi";
        static constexpr const char* REPLAY = "Re";
        static constexpr const char* DAILY_TASK = "DT";
        static constexpr const char* PRIVATE_CHAT = "PM";
        static constexpr const char* PRIVATE_CHAT_RANDOM_MULTI_PLAYER = "PC";
    };
};
