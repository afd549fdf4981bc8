#pragma once

#include "competition/ranking/RankList.h"
#include "platform/Reply.h"
#include "shared/services/League.h"

#include <array>

/// The leaderboards. Each lists the players who have won the most coins.
enum class LeaderBoardType {
    FriendOfFriendBoard,
    DailyLeaderBoard,
    WeeklyLeaderBoard,
    MonthlyLeaderBoard,
    AllTimeLeaderBoard
};

/// Requests the leaderboards from the server and caches them. A cached leaderboard expires after some
/// minutes, or when a match ends. If a request fails, the cached leaderboard stays.
class LeaderBoardManager : public Object, public LeaderBoards {
public:
    LeaderBoardManager();

    /// Returns the cached leaderboard; empty if the server hasn't sent it yet.
    const std::optional<std::vector<Ranked>>& board(LeaderBoardType type) const { return of(type).rows; }
    bool isExpired(LeaderBoardType type) const;
    /// Requests a leaderboard. Answers true if a new version has arrived.
    void Fetch_LeaderBoardsData_By_type(LeaderBoardType type, Reply<bool> done);
    void expire() override;

    /// Sends the ids of the player's friends at the social network to the server, unless the server already
    /// has them.
    void Update_FOF_Ids_OnServer();
    /// Triggered when the server has received the player's list of friends. The friends' leaderboard has
    /// changed then.
    Event<> onFriendsTold;
    /// Clears all data of the account. Called when the player signs out, or another account signs in.
    void forget();

private:
    void started() override;

    struct Board {
        std::optional<std::vector<Ranked>> rows;
        double freshUntil = 0;
    };
    const Board& of(LeaderBoardType type) const { return boards[size_t(type)]; }

    std::array<Board, 5> boards;
    int accounts = 0; ///< counts changes of the account; answers for an earlier account are dropped
};

/// Returns the running game's `LeaderBoardManager`.
inline LeaderBoardManager& leaderBoards() { return *find<LeaderBoardManager>(); }
