#pragma once

#include "platform/Record.h"

/// A row of the boards of all players, and of friends.
struct LeaderBoardUserInfo {
    int64_t w = 0; ///< coins won in the board's time
    std::string u; ///< name
    std::string a; ///< id of an avatar, or the player's at the social network; empty for the usual one
    std::string b; ///< id of a collected avatar, worn instead
    std::string c; ///< country
    std::string x; ///< level
    std::string i; ///< user id
    int64_t r = 0; ///< rank from 1; -1 for who has none

    template <class Me>
    static inline const Field<Me> fields[] = {{"w", &Me::w}, {"u", &Me::u}, {"a", &Me::a}, {"b", &Me::b},
                                              {"c", &Me::c}, {"x", &Me::x}, {"i", &Me::i}, {"r", &Me::r}};
};

/// Such a board; not to be taken for a league group's `LeaderboardResponse`.
struct LeaderBoardResponse {
    static constexpr int Success = 200;

    bool status = false;
    std::string msg;
    int code = 0;
    std::vector<LeaderBoardUserInfo> data;   ///< the best first
    std::optional<LeaderBoardUserInfo> user; ///< who asks

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status},
                                              {"msg", &Me::msg},
                                              {"code", &Me::code},
                                              {"data", &Me::data},
                                              {"user", &Me::user}};
};

/// Whom the player knows at the social network.
struct FOF_Record {
    std::string uid;
    std::vector<std::string> friends; ///< their user ids

    template <class Me>
    static inline const Field<Me> fields[] = {{"uid", &Me::uid}, {"friends", &Me::friends}};
};
