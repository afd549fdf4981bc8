#pragma once

#include "platform/Reply.h"

/// The player's place in the weekly league.
class League {
public:
    virtual ~League() = default;
    /// Asks the server for it again.
    virtual void Fetch_Rank() = 0;
};

struct LeaderboardRankResponse {
    bool status = false; ///< the rank could be told
    int rank = 0;        ///< in the player's group; below 1 without one
};

/// The same for those who wait for the answer.
class LeagueRank {
public:
    virtual ~LeagueRank() = default;
    /// Answers nothing for a player who is in no league, or when the server can't be asked.
    virtual void GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) = 0;
};
