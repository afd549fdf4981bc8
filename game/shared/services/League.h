#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/LeagueRecords.h"

/// Provides the player's rank in the weekly league.
class League {
public:
    virtual ~League() = default;
    /// Requests the player's current rank from the server.
    virtual void Fetch_Rank() = 0;

    struct Standing {
        int tier = 0;      ///< league of the player, from 1; 0 if the player isn't in a league now
        int rank = 0;      ///< below 1 if the player hasn't won a match yet
        int overtaken = 0; ///< players overtaken since the previous request; negative if others overtook
    };
    virtual Standing standing() const = 0;
    /// Sent when a request for the rank has finished, even if the server couldn't be reached.
    Event<> rank_Event;
    /// Opens the league page on top of the current screen.
    virtual void openOnTop() = 0;
};

/// Requests the player's rank in the weekly league and passes it to the caller.
class LeagueRank {
public:
    virtual ~LeagueRank() = default;
    /// Requests the rank. `done` receives `std::nullopt` if the player isn't in a league or the server can't
    /// be reached.
    virtual void GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) = 0;
};

/// The leaderboards with the most successful players.
class LeaderBoards {
public:
    virtual ~LeaderBoards() = default;
    /// Must be called after a match that changes the leaderboards. They are then loaded again when the player
    /// opens them.
    virtual void expire() = 0;
};
