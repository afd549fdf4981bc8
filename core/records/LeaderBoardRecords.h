#pragma once

#include "platform/Record.h"

/// A row of a leaderboard, of all players or of friends.
struct LeaderBoardUserInfo {
    int64_t coins = 0;    ///< coins won in the leaderboard's period
    std::string name;     ///< name
    std::string avatarId; ///< an avatar's id, or the player's id at the social network; empty: default avatar
    std::string collectedAvatarId; ///< id of a collected avatar, which replaces `avatarId`
    std::string country;           ///< country
    std::string level;             ///< level
    std::string uid;               ///< user id
    int64_t rank = 0;              ///< rank from 1; -1: no rank

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"w", &Me::coins},   {"u", &Me::name},  {"a", &Me::avatarId}, {"b", &Me::collectedAvatarId},
        {"c", &Me::country}, {"x", &Me::level}, {"i", &Me::uid},      {"r", &Me::rank}};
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
