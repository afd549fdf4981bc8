#include "competition/CompetitionWorld.h"

#include "shared/AvatarsList.h"

namespace {

using enum LeaderBoardType;

std::string nameOfPlayer(int rank) { return "Player " + std::to_string(rank); }
std::string avatarOfPlayer(int rank) { return std::to_string(1 + rank % 20); }

std::vector<RankEntry> makeRanking(int playerCount) {
    std::vector<RankEntry> ranking;
    for (int rank = 1; rank <= playerCount; ++rank)
        ranking.push_back({.uid = "uid " + std::to_string(rank),
                           .name = nameOfPlayer(rank),
                           .avatarId = avatarOfPlayer(rank),
                           .coins = 1000 - rank,
                           .rank = rank});
    return ranking;
}

/// Fixture with a scrollable ranking of 100 players. The player has the rank 41.
struct RankListTest : CompetitionWorld {
    static constexpr int OwnRank = 41;
    static constexpr double RowHeight = 152;

    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        RankList list{*this, "list"};
    };
    RankList& list = app().make<Page>().list;
    std::vector<RankEntry> ranking = makeRanking(100);

    RankListTest() {
        ranking[OwnRank - 1].uid = hub().getCurrentUserId();
        list.set(ranking);
    }
    bool isVisible(const RankRow& row) const {
        double top = list.scroll.value, bottom = top + list.sight.value;
        return row.top + RowHeight > top && row.top < bottom;
    }
};

// The list has only as many rows as fit on the screen. While it scrolls, they are reused for other players.
TEST_F(RankListTest, RowsAreReusedWithTheRightPlayer) {
    wait(2);
    EXPECT_LT(list.rows.size(), 20u) << "not one row for each of the 100 players";
    for (double position : {0.0, 3000.0, 14000.0, 6000.0}) {
        list.scroll.slide(position);
        for (int frames = 0; frames < 30; ++frames) {
            frame();
            for (auto& row : list.rows) {
                if (!row.shown() || row.isOwn) continue;
                EXPECT_EQ(row.name.text(), nameOfPlayer(row.rank));
                EXPECT_EQ(row.portrait.source.get(), AvatarsList::getImage(avatarOfPlayer(row.rank)));
            }
        }
        int visibleRows = 0;
        for (auto& row : list.rows) visibleRows += isVisible(row);
        EXPECT_GE(visibleRows, 8) << "the list has a gap at the position " << position;
    }
}

// The player always sees their own row. While it is above or below the visible part of the list, a copy is
// shown at the top or bottom edge.
TEST_F(RankListTest, OwnRowSticksToTheEdgeWhenScrolledAway) {
    using enum RankList::Edge;
    const double ownRowTop = (OwnRank - 1) * RowHeight; // 6080
    for (auto [position, edge] : {std::pair{0.0, Bottom}, {ownRowTop - 500, None}, {ownRowTop + 3000, Top}}) {
        list.scroll.slide(position);
        EXPECT_EQ(list.edge, edge) << "at the position " << position;
    }
    EXPECT_EQ(list.own[0].rank, OwnRank);

    list.set(makeRanking(100));
    EXPECT_EQ(list.edge, None) << "the player isn't in this ranking";

    ranking.resize(2); // fewer players than places on the podium
    list.set(ranking, /*hasPodium=*/true);
    wait(1);
    EXPECT_FALSE(list.empty());
    EXPECT_FALSE(list.topWinnerDatas[2].shown()) << "the third place on the podium is free";
}

struct BoardsScreenTest : CompetitionWorld {
    LeaderBoardUIHandler& openLeaderboards() {
        auto& screen = openCompetition();
        press(screen.leaderButton);
        return screen.boards;
    }
};

TEST_F(BoardsScreenTest, LeaderboardIsCachedUntilAMatchChangesIt) {
    setTime(Monday + Span::Day + 12 * Span::Hour); // the automatic players have won coins today
    auto& boards = openLeaderboards();
    EXPECT_EQ(boards.current_LeaderBoard, int(DailyLeaderBoard));
    ASSERT_FALSE(boards.list.empty());
    EXPECT_FALSE(leaderBoards().isExpired(DailyLeaderBoard));
    find<LeaderBoards>()->expire(); // as after each match
    EXPECT_TRUE(leaderBoards().isExpired(DailyLeaderBoard));

    // While the server doesn't answer, the cached leaderboard is shown, but no other.
    waitWithoutServer(1);
    auto away = std::move(server);
    press(boards.tabs[int(WeeklyLeaderBoard)].btn, 12);
    EXPECT_TRUE(boards.message.shown() && !boards.loading.shown());
    press(boards.tabs[int(DailyLeaderBoard)].btn, 12);
    EXPECT_FALSE(boards.list.empty());
    server = std::move(away);
}

TEST_F(BoardsScreenTest, FriendsLeaderboardFillsAfterSignInOnItsPage) {
    signedInPlayer(Ravi); // a friend of Asha
    auto& boards = openLeaderboards();
    press(boards.tabs[int(FriendOfFriendBoard)].btn);
    EXPECT_TRUE(boards.list.empty() && !boards.invites.shown()) << "a guest has no friends in the network";
    press(boards.action, 0); // signs in to the social network
    pickAccount(Asha, 8);
    EXPECT_FALSE(boards.message.shown());
    std::vector<std::string> names;
    for (auto& row : boards.list.rows) {
        if (!row.shown()) continue;
        names.push_back(row.name.text());
        EXPECT_EQ(row.level, 1) << "they are new players";
    }
    EXPECT_THAT(names, testing::UnorderedElementsAre("Asha", "Ravi")) << "the player, and the only friend";
    EXPECT_TRUE(boards.invites.shown());
}

} // namespace
