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
    const std::optional<std::vector<RankEntry>>& board(LeaderBoardType type) const {
        return cachedBoard(type).rows;
    }
    bool isExpired(LeaderBoardType type) const;
    /// Requests a leaderboard from the server. Answers true if a new one has arrived.
    void Fetch_LeaderBoardsData_By_type(LeaderBoardType type, Reply<bool> done);
    void expire() override;

    /// Sends the server a list of the player's friends from the social network, unless the server already has
    /// this list.
    void Update_FOF_Ids_OnServer();
    /// Triggered when the server has received a new list of the player's friends. The friends' leaderboard
    /// must be requested again then.
    Event<> onFriendsSent;
    /// Clears all data of the account. Called when the player signs out, or another account signs in.
    void clearData();

private:
    void started() override;

    struct Board {
        std::optional<std::vector<RankEntry>> rows;
        double expiresAt = 0;
    };
    const Board& cachedBoard(LeaderBoardType type) const { return boards[size_t(type)]; }

    std::array<Board, 5> boards;
    int accountNumber = 0; ///< counts changes of the account; answers for an earlier account are dropped
};

inline LeaderBoardManager& leaderBoards() { return *find<LeaderBoardManager>(); }
