#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/LeagueRecords.h"

/// The player's place in the weekly league.
class League {
public:
    virtual ~League() = default;
    /// Asks the server for it again.
    virtual void Fetch_Rank() = 0;

    struct Standing {
        int tier = 0;   ///< from 1; 0 while there is no race for him
        int rank = 0;   ///< below 1 for who has won nothing yet
        int passed = 0; ///< so many, since the rank was asked for before; below 0 for those who passed him
    };
    virtual Standing standing() const = 0;
    /// It has been asked for. Where the server couldn't be reached, it is as it was.
    Event<> rank_Event;
    /// Opens the race's page over whatever is there.
    virtual void showOver() = 0;
};

/// The same for those who wait for the answer.
class LeagueRank {
public:
    virtual ~LeagueRank() = default;
    /// Answers nothing for a player who is in no league, or when the server can't be asked.
    virtual void GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) = 0;
};

/// The lists of who has won most.
class LeaderBoards {
public:
    virtual ~LeaderBoards() = default;
    /// A match has changed them: they are asked for anew when they are looked at.
    virtual void expire() = 0;
};
