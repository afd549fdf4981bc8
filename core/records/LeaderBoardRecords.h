#pragma once

#include "platform/Record.h"

/// A row of a leaderboard, of all players or of friends.
struct LeaderBoardUserInfo {
    int64_t w = 0; ///< coins won in the leaderboard's period
    std::string u; ///< name
    std::string a; ///< an avatar's id, or the player's id at the social network; empty: default avatar
    std::string b; ///< id of a collected avatar, which replaces `a`
    std::string c; ///< country
    std::string x; ///< level
    std::string i; ///< user id
    int64_t r = 0; ///< rank from 1; -1: no rank

    template <class Me>
    static inline const Field<Me> fields[] = {{"w", &Me::w}, {"u", &Me::u}, {"a", &Me::a}, {"b", &Me::b},
                                              {"c", &Me::c}, {"x", &Me::x}, {"i", &Me::i}, {"r", &Me::r}};
};

/// A leaderboard of all players or of friends. `LeaderboardResponse` is a different record: the list of a
/// league group.
struct LeaderBoardResponse {
    static constexpr int Success = 200;

    bool status = false;
    std::string msg;
    int code = 0;
    std::vector<LeaderBoardUserInfo> data;   ///< the best players first
    std::optional<LeaderBoardUserInfo> user; ///< the player who has requested the leaderboard

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status},
                                              {"msg", &Me::msg},
                                              {"code", &Me::code},
                                              {"data", &Me::data},
                                              {"user", &Me::user}};
};

/// The player's friends at the social network.
struct FOF_Record {
    std::string uid;
    std::vector<std::string> friends; ///< the friends' user ids

    template <class Me>
    static inline const Field<Me> fields[] = {{"uid", &Me::uid}, {"friends", &Me::friends}};
};
