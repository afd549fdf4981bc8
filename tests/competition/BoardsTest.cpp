#include "competition/CompetitionWorld.h"

#include "shared/AvatarsList.h"

namespace {

using enum LeaderBoardType;

std::string nameOfPlayer(int rank) { return "Player " + std::to_string(rank); }
std::string avatarOfPlayer(int rank) { return std::to_string(1 + rank % 20); }

/// Returns a ranking of this many players.
std::vector<RankEntry> makeRanking(int players) {
    std::vector<RankEntry> ranking;
    for (int rank = 1; rank <= players; ++rank)
        ranking.push_back({.uid = "uid " + std::to_string(rank),
                           .name = nameOfPlayer(rank),
                           .avatarId = avatarOfPlayer(rank),
                           .coins = 1000 - rank,
                           .rank = rank});
    return ranking;
}

/// Fixture with a long, scrollable ranking of 100 players.
struct RankListTest : CompetitionWorld {
    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        RankList list{*this, "list"};
    };
    RankList& list = app().make<Page>().list;

    static constexpr int OwnRank = 41;
    std::vector<RankEntry> ranking = makeRanking(100);

    RankListTest() {
        ranking[OwnRank - 1].uid = hub().getCurrentUserId();
        list.set(ranking);
    }
    bool isVisible(const RankRow& row) const {
        const double rowHeight = 152;
        double top = list.scroll.value, bottom = top + list.sight.value;
        return row.top + rowHeight > top && row.top < bottom;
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

// The player's own row is always visible. If it is outside the visible part of the list, it is shown at the
// edge where it has left.
TEST_F(RankListTest, OwnRowSticksToTheEdgeWhenScrolledAway) {
    using enum RankList::Edge;
    const struct {
        double position;
        RankList::Edge edge;
    } cases[] = {{.position = 0, .edge = Bottom}, // the own rank is 41, so its row is further down
                 {.position = 5500, .edge = None},
                 {.position = 9000, .edge = Top}};
    for (auto& c : cases) {
        list.scroll.slide(c.position);
        EXPECT_EQ(list.edge, c.edge) << c.position;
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
    find<LeaderBoards>()->expire(); // as after a match, which can change the ranks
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
        EXPECT_EQ(row.level, 1) << "both are new players";
    }
    EXPECT_THAT(names, testing::UnorderedElementsAre("Asha", "Ravi")) << "the player, and the only friend";
    EXPECT_TRUE(boards.invites.shown());
}

} // namespace
