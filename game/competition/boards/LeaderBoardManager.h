#pragma once

#include "competition/ranking/RankList.h"
#include "platform/Reply.h"
#include "shared/services/League.h"

#include <array>

/// The lists of who has won most coins.
enum class LeaderBoardType {
    FriendOfFriendBoard,
    DailyLeaderBoard,
    WeeklyLeaderBoard,
    MonthlyLeaderBoard,
    AllTimeLeaderBoard
};

/// Holds the boards as the server has told them. Each stays good for some minutes, or until a match has
/// changed it; a failure leaves what there is.
class LeaderBoardManager : public Object, public LeaderBoards {
public:
    LeaderBoardManager();

    /// None before it has been told.
    const std::optional<std::vector<Ranked>>& board(LeaderBoardType type) const { return of(type).rows; }
    bool isExpired(LeaderBoardType type) const;
    /// Answers whether it is new now.
    void Fetch_LeaderBoardsData_By_type(LeaderBoardType type, Reply<bool> done);
    void expire() override;

    /// Tells the server who the player's friends at the social network are, where it doesn't know.
    void Update_FOF_Ids_OnServer();
    /// It knows now: their board is another.
    Event<> onFriendsTold;
    /// Another account has come, or none.
    void forget();

private:
    void started() override;

    struct Board {
        std::optional<std::vector<Ranked>> rows;
        double freshUntil = 0;
    };
    const Board& of(LeaderBoardType type) const { return boards[size_t(type)]; }

    std::array<Board, 5> boards;
    int accounts = 0; ///< that have come so far: what belongs to an earlier one is dropped
};

/// That of the running game.
inline LeaderBoardManager& leaderBoards() { return *find<LeaderBoardManager>(); }
